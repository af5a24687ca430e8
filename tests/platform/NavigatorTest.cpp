#include "platform/widgets/phone/Navigator.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/PressCapture.h"
#include "platform/widgets/phone/IdleTime.h"
#include "support/Input.h"
#include "support/Phone.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

struct Fixture {
    Fixture() { test::show(navigator); }
    test::Phone phone;
    Navigator navigator;
    PopUpLayer layer{&navigator};
};

} // namespace

class NavigatorTest : public QObject {
    Q_OBJECT

private slots:
    void theLastViewIsShown() {
        Fixture f;
        const QPointer<View> login = new View, room = new View;
        QSignalSpy changed(&f.navigator, &Navigator::activeViewChanged);
        f.navigator.pushView(login);
        f.navigator.pushView(room);
        QCOMPARE(f.navigator.activeView(), room);
        QVERIFY(room->isVisible() && !login->isVisible());
        QCOMPARE(room->size(), f.navigator.size());

        f.navigator.popView();
        QVERIFY(login->isVisible() && !room->isVisible());
        QTRY_VERIFY(!room);
        f.navigator.popAll();
        QCOMPARE(f.navigator.activeView(), nullptr);
        f.navigator.popView();
        f.navigator.pushView(new View);
        QTRY_VERIFY(!login);
        QCOMPARE(f.navigator.views().size(), 1);
        QCOMPARE(changed.size(), 5);
    }

    void aNewViewComesUnderAnOpenBox() {
        Fixture f;
        auto *box = new PopUp;
        box->resize(200, 100);
        box->open(&f.navigator, true);
        f.navigator.pushView(new View);
        QCOMPARE(f.navigator.childAt(f.navigator.rect().center()), box);
    }

    void theSoftKeyboardIsToldByPriority() {
        Fixture f;
        auto *view = new View;
        auto *covered = new View;
        f.navigator.pushView(covered);
        f.navigator.pushView(view);
        QStringList log;
        const auto note = [&log](const QString &who) {
            return [&log, who](SoftKeyboard notice) { log << who + QString::number(int(notice)); };
        };
        auto *dead = new QObject;
        QObject late, first, last;
        f.navigator.listenToKeyboard(&last, note("last"));
        f.navigator.listenToKeyboard(dead, note("dead"), 200);
        f.navigator.listenToKeyboard(&first, note("first"), 100);
        f.navigator.listenToKeyboard(&late, note("late"));
        delete dead;
        f.navigator.stopListening(&late);
        connect(view, &View::softKeyboardActivate, view, [&] {
            log << "view";
            QCOMPARE(view->height(), f.navigator.height() - 150);
        });
        connect(covered, &View::softKeyboardActivate, view, [&] { log << "covered"; });

        f.phone.showKeyboard(150);
        QCOMPARE(log, QStringList({"first0", "last0", "first1", "last1", "view"}));
        log.clear();
        f.phone.hideKeyboard();
        QCOMPARE(log, QStringList({"first2", "last2"}));
        QCOMPARE(view->height(), f.navigator.height());
    }

    void theBackKeyGoesToTheOwner() {
        Fixture f;
        auto *view = new View;
        f.navigator.pushView(view);
        view->addAction("Settings");
        QSignalSpy back(&f.navigator, &Navigator::backPressed);
        test::type(&f.navigator, Qt::Key_Back);
        QCOMPARE(back.size(), 1);
        QCOMPARE(f.navigator.activeView(), view);

        // The back key also works while a pop-up has the focus.
        auto *box = new PopUp;
        box->open(nullptr, true);
        test::type(&f.navigator, Qt::Key_Back);
        QCOMPARE(back.size(), 2);
        QVERIFY(box->isOpen());
        test::type(&f.navigator, Qt::Key_Menu);
        QVERIFY(!f.navigator.isViewMenuOpen());
        box->close();

        test::type(&f.navigator, Qt::Key_Menu);
        QVERIFY(f.navigator.isViewMenuOpen());
        test::type(&f.navigator, Qt::Key_Back);
        QVERIFY(!f.navigator.isViewMenuOpen());
        QCOMPARE(back.size(), 2);
    }

    void aListOfChoicesHasTheKeyFirst() {
        Navigator navigator;
        test::show(navigator);
        QSignalSpy back(&navigator, &Navigator::backPressed);
        QMenu choices;
        choices.addAction("One");
        choices.popup({5, 5});
        test::type(&navigator, Qt::Key_Escape);
        QVERIFY(!choices.isVisible());
        QCOMPARE(back.size(), 0);
        test::type(&navigator, Qt::Key_Escape);
        QCOMPARE(back.size(), 1);
    }

    void theMenuHoldsTheViewsActions() {
        Fixture f;
        auto *view = new View;
        f.navigator.pushView(view);
        f.navigator.setViewMenuOpen(true);
        QVERIFY(!f.navigator.isViewMenuOpen());

        int settings = 0;
        bool wasOpen = true;
        view->addAction("Settings", [&] {
            ++settings;
            wasOpen = f.navigator.isViewMenuOpen();
        });
        view->addAction("Leave")->setEnabled(false);
        view->addAction("Hidden")->setVisible(false);
        const auto items = [&] {
            f.navigator.setViewMenuOpen(true);
            return f.layer.popUps().last()->findChildren<QAbstractButton *>();
        };
        const auto two = items();
        QCOMPARE(two.size(), 2);
        QTRY_COMPARE(two[0]->mapTo(&f.navigator, QPoint()).y(), two[1]->mapTo(&f.navigator, QPoint()).y());
        QTRY_COMPARE(f.layer.popUps().last()->geometry().bottom(), f.navigator.rect().bottom());
        test::tap(two[1]);
        QVERIFY(f.navigator.isViewMenuOpen());
        test::tap(two[0]);
        QCOMPARE(settings, 1);
        QVERIFY(!wasOpen);

        items();
        test::tap(&f.navigator, {5, 5});
        QVERIFY(!f.navigator.isViewMenuOpen());
        QCOMPARE(settings, 1);
    }

    void anActionBarStandsAboveTheContent() {
        Fixture f;
        auto *view = new View;
        view->setWindowTitle("Profile");
        auto *save = new QPushButton("Save");
        view->setActionBar({save});
        auto *content = new QWidget;
        auto *column = new QVBoxLayout(view);
        column->setContentsMargins(0, 0, 0, 0);
        column->addWidget(content);
        f.navigator.pushView(view);
        QTRY_VERIFY(content->y() >= save->mapTo(view, save->rect().bottomLeft()).y());
        QCOMPARE(content->geometry().bottom(), view->rect().bottom());
    }

    void idleTimeEndsWithAnyInput() {
        Fixture f;
        IdleTime idle;
        QSignalSpy ticks(&idle, &IdleTime::idle);
        QTRY_COMPARE(ticks.size(), 1);
        for (int i = 0; i < 40; ++i)
            idle.tick();
        QVERIFY(ticks.last()[0].toInt() >= 41);
        test::type(&f.navigator, Qt::Key_A);
        QVERIFY(idle.ticks() < 5);
        idle.tick();
        test::tap(&f.navigator);
        QVERIFY(idle.ticks() < 5);
    }

    // A blind participant listens for a while, and then presses the control that has the focus.
    void whoeverGoesByTabIsNeverIdle() {
        Fixture f;
        IdleTime idle;
        QSignalSpy ticks(&idle, &IdleTime::idle);
        const auto wait = [&] {
            for (int i = 0; i < 50; ++i)
                idle.tick();
            return ticks.last()[0].toInt();
        };
        test::type(&f.navigator, Qt::Key_Tab);
        QVERIFY(wait() < 5);
        test::tap(&f.navigator);
        QVERIFY(wait() >= 50);
    }

    void aPressIsFollowedToItsEnd() {
        Fixture f;
        QWidget other(&f.navigator);
        PressCapture capture(&other);
        QSignalSpy moved(&capture, &PressCapture::moved);
        QSignalSpy released(&capture, &PressCapture::released);
        QSignalSpy lost(&capture, &PressCapture::lost);
        QWindow *const window = f.navigator.windowHandle();
        QTest::mousePress(window, Qt::LeftButton, {}, {300, 300});
        capture.start();
        QTest::mouseMove(window, {310, 200});
        QVERIFY(moved.size() > 0);
        QTest::mouseRelease(window, Qt::LeftButton, {}, {310, 200});
        QCOMPARE(released.size(), 1);
        QVERIFY(!capture.isActive());

        QTest::mousePress(window, Qt::LeftButton, {}, {300, 300});
        capture.start();
        f.navigator.hide();
        QCOMPARE(lost.size(), 1);
        QCOMPARE(released.size(), 1);
    }
};

PALVANT_SUITE(NavigatorTest)
#include "NavigatorTest.moc"
