#include "platform/widgets/Button.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/phone/ClickableContainer.h"
#include "support/Input.h"
#include "support/Suite.h"

using namespace palvant;

static const QPoint outside(-50, -50);

class ButtonTest : public QObject {
    Q_OBJECT

private slots:
    void aClickedToggleButtonHasItsNewState() {
        SimpleToggleButton button;
        QList<bool> heard;
        connect(&button, &Button::clicked, this, [&] { heard << button.isSelected(); });
        QTest::mouseClick(&button, Qt::LeftButton);
        QTest::keyClick(&button, Qt::Key_Space);
        QTest::keyClick(&button, Qt::Key_Return);
        QCOMPARE(heard, QList<bool>({true, false, true}));
    }

    // Otherwise a slow hand would turn the microphone on and off many times.
    void enterThatIsHeldDownPressesOnce() {
        QWidget window;
        auto *row = new QHBoxLayout(&window);
        Button button("greyButton");
        TextAreaExtended text(3);
        row->addWidget(&button);
        row->addWidget(&text);
        test::show(window);
        QSignalSpy clicked(&button, &Button::clicked);
        for (QWidget *widget : std::initializer_list<QWidget *>{&button, &text}) {
            for (const bool isRepeated : {false, true, true}) {
                QKeyEvent key(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r", isRepeated);
                QCoreApplication::sendEvent(widget, &key);
            }
        }
        QCOMPARE(clicked.size(), 1);
        QCOMPARE(text.toPlainText(), "\n\n\n");
    }

    void enterRightAfterAKey_data() {
        QTest::addColumn<Qt::Key>("released");
        QTest::addColumn<int>("time");
        QTest::addColumn<int>("clicks");
        QTest::newRow("a repeat that Qt hasn't noticed") << Qt::Key_Return << 1000 << 0;
        QTest::newRow("a quick typist") << Qt::Key_A << 2000 << 1;
        QTest::newRow("beside a screen reader") << Qt::Key_Return << 0 << 1;
    }

    void enterRightAfterAKey() {
        QFETCH(Qt::Key, released);
        QFETCH(int, time);
        Button button("greyButton");
        test::show(button);
        QSignalSpy clicked(&button, &Button::clicked);
        constexpr quint32 scanCode = 36;
        QKeyEvent release(QEvent::KeyRelease, released, {});
        QKeyEvent press(QEvent::KeyPress, Qt::Key_Return, {}, scanCode, 0, 0);
        for (QKeyEvent *key : {&release, &press}) {
            key->setTimestamp(quint64(time));
            QCoreApplication::sendEvent(&button, key);
        }
        QTEST(int(clicked.size()), "clicks");
    }

    void aPressThatLeavesTheButtonIsNoClick() {
        SimpleToggleButton button;
        QSignalSpy clicked(&button, &Button::clicked);
        QTest::mousePress(&button, Qt::LeftButton);
        QVERIFY(button.isDown());
        QTest::mouseMove(&button, outside);
        QTest::mouseRelease(&button, Qt::LeftButton, {}, outside);
        QVERIFY(!button.isDown());
        QVERIFY(!button.isSelected());
        QCOMPARE(clicked.size(), 0);
    }

    void aDisabledButtonIgnoresClicks() {
        SimpleToggleButton button;
        button.setEnabled(false);
        QSignalSpy clicked(&button, &Button::clicked);
        QTest::mouseClick(&button, Qt::LeftButton);
        button.click();
        QVERIFY(!button.isSelected());
        QCOMPARE(clicked.size(), 0);
    }

    void theFocusRingShowsOnlyForTheKeyboard() {
        QWidget window;
        auto *row = new QHBoxLayout(&window);
        for (const char *text : {"One", "Two"})
            row->addWidget(new Button("greyButton", text));
        test::show(window);
        test::type(&window, Qt::Key_Tab);
        QVERIFY(window.testAttribute(Qt::WA_KeyboardFocusChange));
        test::tap(row->itemAt(0)->widget());
        QVERIFY(row->itemAt(0)->widget()->hasFocus());
        QVERIFY(!window.testAttribute(Qt::WA_KeyboardFocusChange));
    }

    void screenReaderClicks_data() {
        QTest::addColumn<QAbstractButton *>("button");
        QTest::addColumn<QAccessible::Role>("role");
        QTest::newRow("button") << static_cast<QAbstractButton *>(new Button("greyButton", "Name"))
                                << QAccessible::Button;
        QTest::newRow("toggle") << static_cast<QAbstractButton *>(
                                       new SimpleToggleButton("blueButton", "Name"))
                                << QAccessible::CheckBox;
        QTest::newRow("choice") << static_cast<QAbstractButton *>(new QRadioButton("&Name"))
                                << QAccessible::RadioButton;
    }

    void screenReaderClicks() {
        QFETCH(QAbstractButton *, button);
        const std::unique_ptr<QAbstractButton> owner(button);
        QAccessibleInterface *heard = QAccessible::queryAccessibleInterface(button);
        QTEST(heard->role(), "role");
        QCOMPARE(heard->text(QAccessible::Name), "Name");
        QSignalSpy clicked(button, &QAbstractButton::clicked);
        heard->actionInterface()->doAction(heard->actionInterface()->actionNames().first());
        QCOMPARE(clicked.size(), 1);
        QCOMPARE(bool(heard->state().checked), button->isCheckable());
    }

    void ampersandIsText() {
        Button button("greyButton", "R&D");
        QCOMPARE(button.text(), "R&D");
        QVERIFY(button.shortcut().isEmpty());
        QCOMPARE(QAccessible::queryAccessibleInterface(&button)->text(QAccessible::Name), "R&D");
    }

    void containerIsPressedThroughItsContent() {
        SettingsRow row("camera");
        row.setTitle("Camera");
        row.setValue("Front");
        row.resize(400, 50);
        row.show();
        QCOMPARE(row.childAt(row.rect().center()), nullptr);
        QCOMPARE(QAccessible::queryAccessibleInterface(&row)->text(QAccessible::Name), "Camera: Front");

        QSignalSpy clicked(&row, &QPushButton::clicked);
        QTest::mouseClick(&row, Qt::LeftButton);
        QCOMPARE(clicked.size(), 1);

        QTest::mousePress(&row, Qt::LeftButton);
        QVERIFY(row.isDown());
        QTest::mouseMove(&row, outside);
        QVERIFY(!row.isDown());
        QTest::mouseMove(&row, row.rect().center());
        QVERIFY(!row.isDown());
        QTest::mouseRelease(&row, Qt::LeftButton);
        QCOMPARE(clicked.size(), 1);

        row.setEnabled(false);
        QTest::mousePress(&row, Qt::LeftButton);
        QVERIFY(!row.isDown());
    }

    void hoverShowsWhileEnabled() {
        RollContainer row;
        const auto roll = [&](QEvent::Type in) {
            QEnterEvent over({}, {}, {});
            QEvent out(QEvent::Leave);
            QApplication::sendEvent(&row, in == QEvent::Enter ? &over : &out);
            return row.isOver();
        };
        QVERIFY(roll(QEvent::Enter));
        QVERIFY(!roll(QEvent::Leave));
        row.setEnabled(false);
        QVERIFY(!roll(QEvent::Enter));
    }
};

PALVANT_SUITE(ButtonTest)
#include "ButtonTest.moc"
