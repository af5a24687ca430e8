#include "platform/widgets/HeardControls.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "support/Phone.h"
#include "support/Screen.h"
#include "support/Suite.h"

#include <QAccessible>

using namespace palvant;

namespace {

struct Box : PopUp {
    explicit Box(const QString &name) {
        setAccessibleName(name);
        auto *row = new QHBoxLayout(this);
        for (QPushButton *button : {first, second})
            row->addWidget(button);
    }
    QPushButton *first = new QPushButton("First");
    QPushButton *second = new QPushButton("Second");
};

struct Window : test::Screen {
    Window() {
        auto *column = new QVBoxLayout(this);
        column->addWidget(edit);
        column->addWidget(button);
        edit->setAccessibleName("Edit");
        QCoreApplication::processEvents();
        edit->setFocus();
    }
    QLineEdit *edit = new QLineEdit;
    QPushButton *button = new QPushButton("Beneath");
};

// The names of all controls that a screen reader finds in a window.
QStringList heard(QAccessibleInterface *from) {
    QStringList names;
    for (int i = 0; i < from->childCount(); ++i) {
        QAccessibleInterface *child = from->child(i);
        names << child->text(QAccessible::Name);
        names << heard(child);
    }
    names.removeAll({});
    return names;
}

QStringList heard(QWidget &window) {
    return heard(QAccessible::queryAccessibleInterface(&window));
}

} // namespace

class PopUpTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { hearControls(); }

    // On the phone, the pop-ups belong to a part of the window. A screen reader that takes this part for the
    // window falls silent, since the part is never active.
    void aScreenReaderFindsTheWindow() {
        QWidget window;
        auto *part = new QWidget(&window);
        new PopUpLayer(part);
        QCOMPARE(QAccessible::queryAccessibleInterface(&window)->role(), QAccessible::Window);
        QVERIFY(QAccessible::queryAccessibleInterface(part)->role() != QAccessible::Window);
    }

    // The boxes stand in the same place, so the second click would answer one that nobody has seen.
    void aDoubleClickPressesOnlyOneOfTwoBoxes() {
        Window window;
        auto *lower = new Box("Lower"), *upper = new Box("Upper");
        for (Box *box : {lower, upper}) {
            connect(box->first, &QPushButton::clicked, box, [box] { box->close(); });
            box->open(&window, true);
        }
        QCoreApplication::processEvents();
        const QPoint place = upper->first->mapTo(&window, QPoint(5, 5));
        QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {}, place);
        QVERIFY(!upper->isOpen() && lower->isOpen());
        QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {}, place);
        QVERIFY(!lower->isOpen());
    }

    // When a tab or a row has gone, the next one slides under the mouse.
    void quickClicksPressOneThing() {
        Window window;
        auto *rows = new QWidget(&window);
        auto *column = new QVBoxLayout(rows);
        int clicks = 0;
        for (int i = 0; i < 5; ++i) {
            auto *row = new QPushButton;
            column->addWidget(row, 0, Qt::AlignTop);
            connect(row, &QPushButton::clicked, row, [row, &clicks] {
                ++clicks;
                delete row->parentWidget()->layout()->takeAt(0);
                row->hide();
            });
        }
        rows->setGeometry(window.rect());
        rows->show();
        rows->raise();
        const QPointF place = column->itemAt(0)->widget()->geometry().center();
        const auto click = [&](int time) {
            for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
                QMouseEvent event(type, place, window.mapToGlobal(place), Qt::LeftButton,
                                  type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, {});
                event.setTimestamp(quint64(time));
                QCoreApplication::sendEvent(window.windowHandle(), &event);
            }
            column->activate();
        };
        for (const int time : {10'000, 10'200, 10'400, 10'600})
            click(time);
        QCOMPARE(clicks, 1);
        click(11'100);
        QCOMPARE(clicks, 2);
    }

    void opensInTheMiddleAndReportsItsEnd() {
        Window window;
        auto *box = new Box("Box");
        QSignalSpy closed(box, &PopUp::closed);
        box->open(window.edit);
        QVERIFY(box->isVisible());
        QCOMPARE(box->geometry().center(), window.rect().center());
        QVERIFY(!box->isShaded());
        const QPointer<Box> alive(box);

        box->close(true, 7);
        QVERIFY(!box->isVisible());
        box->close();
        QCOMPARE(closed.size(), 0);
        QTRY_COMPARE(closed.size(), 1);
        QCOMPARE(closed[0], QVariantList({true, 7}));
        QTRY_VERIFY(!alive);
    }

    void nothingBelowAModalPopUpCanBeReached() {
        Window window;
        QSignalSpy beneath(window.button, &QPushButton::clicked);
        auto *box = new Box("Box");
        QSignalSpy inside(box->first, &QPushButton::clicked);
        QCOMPARE(heard(window), QStringList({"Edit", "Beneath"}));
        auto *remembered = QAccessible::queryAccessibleInterface(window.button)->actionInterface();

        box->open(nullptr, true);
        QVERIFY(box->isModal() && box->isShaded());
        QCOMPARE(QApplication::focusWidget(), box);
        QCOMPARE(heard(window), QStringList({"Box", "First", "Second"}));
        QVERIFY(QAccessible::queryAccessibleInterface(box)->state().modal);
        test::tap(window.button);
        remembered->doAction(QAccessibleActionInterface::pressAction());
        QCOMPARE(beneath.size(), 0);
        test::tap(box->first);
        QCOMPARE(inside.size(), 1);

        test::type(&window, Qt::Key_Tab);
        QCOMPARE(QApplication::focusWidget(), box->second);
        QVERIFY(window.testAttribute(Qt::WA_KeyboardFocusChange));
        test::type(&window, Qt::Key_Tab);
        QCOMPARE(QApplication::focusWidget(), box->first);
        test::type(&window, Qt::Key_Tab, Qt::ShiftModifier);
        QCOMPARE(QApplication::focusWidget(), box->second);
        window.button->setFocus();
        QCOMPARE(QApplication::focusWidget(), box->second);

        box->close();
        QCOMPARE(QApplication::focusWidget(), window.button);
        QCOMPARE(heard(window), QStringList({"Edit", "Beneath"}));
        QCoreApplication::processEvents();
        test::tap(window.button);
        QCOMPARE(beneath.size(), 1);
    }

    void severalShadesAreNoDarkerThanOne() {
        Window window;
        const auto corner = [&] { return window.grab().toImage().pixelColor(1, 1); };
        const QColor light = corner();
        QList<Box *> boxes;
        const auto open = [&] {
            boxes << new Box("Box");
            boxes.last()->open(nullptr, true);
            test::waitFor([&] { return test::isStill(window); });
            return corner();
        };
        const QColor shaded = open();
        QVERIFY(shaded != light);
        QCOMPARE(open(), shaded);
        QCOMPARE(open(), shaded);
        boxes.takeLast()->close();
        delete boxes.takeLast();
        QTRY_COMPARE(corner(), shaded);
        boxes.takeLast()->close();
        QTRY_COMPARE(corner(), light);
    }

    void nestedPopUpsGiveTheFocusBack_data() {
        QTest::addColumn<bool>("upperFirst");
        QTest::newRow("upper one closes first") << true;
        QTest::newRow("lower one closes first") << false;
    }
    void nestedPopUpsGiveTheFocusBack() {
        QFETCH(bool, upperFirst);
        Window window;
        auto *lower = new Box("Lower");
        auto *upper = new Box("Upper");
        lower->open(nullptr, true);
        lower->second->setFocus();
        upper->open(lower, true);
        QCOMPARE(heard(window), QStringList({"Upper", "First", "Second"}));
        (upperFirst ? upper : lower)->close();
        QCOMPARE(QApplication::focusWidget(), upperFirst ? lower->second : static_cast<QWidget *>(upper));
        (upperFirst ? lower : upper)->close();
        QCOMPARE(QApplication::focusWidget(), window.edit);
    }

    void aPressOutsideIsTold() {
        Window window;
        auto *menu = new Box("Menu");
        QSignalSpy outside(menu, &PopUp::pressedOutside);
        QSignalSpy beneath(window.button, &QPushButton::clicked);
        menu->open(window.button);
        test::tap(menu->first);
        QCOMPARE(outside.size(), 0);
        test::tap(&window, {3, 4});
        QCOMPARE(outside.takeFirst(), QVariantList{QPoint(3, 4)});
        test::tap(window.button, {2, 2});
        QCOMPARE(outside.size(), 1);
        QCOMPARE(beneath.size(), 1);

        // A pop-up that a modal one covers is not told of the press. A pop-up on top of the modal one is
        // told.
        auto *box = new Box("Box");
        box->open(nullptr, true);
        auto *above = new Box("Above");
        QSignalSpy outsideAbove(above, &PopUp::pressedOutside);
        above->open();
        test::tap(&window, {3, 4});
        QCOMPARE(outside.size(), 1);
        QCOMPARE(outsideAbove.size(), 1);
    }

    void thePressThatClosesAModalPopUpPressesNothingElse() {
        Window window;
        auto *menu = new Box("Menu");
        QSignalSpy beneath(window.button, &QPushButton::clicked);
        connect(menu, &PopUp::pressedOutside, menu, [menu] { menu->close(); });
        menu->open(nullptr, true);
        test::tap(window.button, {2, 2});
        QVERIFY(!menu->isOpen());
        QCOMPARE(beneath.size(), 0);
    }

    void followsTheWindowAndItsContent() {
        test::Phone phone;
        Window window;
        auto *box = new Box("Box");
        box->open();
        window.resize(400, 300);
        QCOMPARE(box->geometry().center(), QRect(0, 0, 400, 300).center());
        phone.showKeyboard(100);
        QCOMPARE(box->geometry().center(), QRect(0, 0, 400, 200).center());
        const int before = box->width();
        box->first->setText("A much longer text");
        QTRY_VERIFY(box->width() > before);
        QCOMPARE(box->geometry().center(), QRect(0, 0, 400, 200).center());
        box->first->setText(QString(300, 'W'));
        QTRY_COMPARE(box->width(), 400 - 2 * dp(theme::gap));
    }

    void nothingIsCutOffInAWindowThatGetsSmaller() {
        Window window;
        auto *box = new Box("Box");
        box->setMinimumSize(500, 300);
        box->open();
        QCOMPARE(box->size(), QSize(500, 300));
        window.resize(300, 200);
        QVERIFY(window.rect().contains(box->geometry()));
        window.resize(800, 600);
        QCOMPARE(box->size(), QSize(500, 300));
    }

    void aWindowThatGoesTakesItsPopUpsAlong() {
        auto window = std::make_unique<Window>();
        const QPointer<Box> open = new Box("Open");
        const QPointer<Box> closing = new Box("Closing");
        open->open(nullptr, true);
        closing->open(nullptr, true);
        closing->close();
        window.reset();
        QVERIFY(!open && !closing);

        // Without a window nobody could see the pop-up and close it, so it closes itself.
        auto *nowhere = new Box("Nowhere");
        QSignalSpy closed(nowhere, &PopUp::closed);
        nowhere->open(nullptr, true);
        QTRY_COMPARE(closed.size(), 1);
    }
};

PALVANT_SUITE(PopUpTest)
#include "PopUpTest.moc"
