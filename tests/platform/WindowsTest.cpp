#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"
#include "support/Input.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

// A room of 1000 x 500 pixels, so that a percent is 10 pixels across and 5 down.
struct Room : ResizableWindowsContainer {
    Room() {
        setWindowsChangeable(true);
        test::show(*this);
        resize(1000, 500);
    }

    ResizableWindow *window(const QString &title, const QRect &percent, bool alwaysOnTop = false) {
        auto *window = new ResizableWindow(title);
        window->setMinimumWidth(150);
        window->alwaysOnTop = alwaysOnTop;
        window->state.update(percent.x(), percent.y(), percent.width(), percent.height());
        add(window);
        CommitPass::validateNow();
        return window;
    }

    void drag(const QPoint &from, const QPoint &by) {
        QTest::mousePress(windowHandle(), Qt::LeftButton, {}, from);
        for (int step = 1; step <= 4; ++step)
            QTest::mouseMove(windowHandle(), from + by * step / 4);
        QTest::mouseRelease(windowHandle(), Qt::LeftButton, {}, from + by);
        CommitPass::validateNow();
    }

    QString order() const {
        QString titles;
        for (const ResizableWindow *window : inDepth())
            titles += window->windowTitle();
        return titles;
    }
};

QRectF percent(const WindowState &state) {
    return {state.xPercent, state.yPercent, state.widthPercent, state.heightPercent};
}

} // namespace

class WindowsTest : public QObject {
    Q_OBJECT

private slots:
    // The window stands at 300,100 and has 300 x 200 pixels. The left edge of its neighbour is at 800, the
    // lower edge at 350.
    void drags_data() {
        QTest::addColumn<QPoint>("from");
        QTest::addColumn<QPoint>("by");
        QTest::addColumn<QRectF>("expected");
        const QPoint title(450, 114);
        QTest::newRow("move") << title << QPoint(50, 100) << QRectF(35, 40, 30, 40);
        QTest::newRow("no further than the room") << title << QPoint(-500, -300) << QRectF(0, 0, 30, 40);
        QTest::newRow("snaps to the room") << title << QPoint(-285, 90) << QRectF(0, 38, 30, 40);
        QTest::newRow("no snap from 16 pixels away") << title << QPoint(-284, 90) << QRectF(1.6, 38, 30, 40);
        QTest::newRow("snaps to a neighbour") << title << QPoint(189, 25) << QRectF(50, 25, 30, 40);
        QTest::newRow("too short for a drag") << title << QPoint(2, 1) << QRectF(30, 20, 30, 40);
        QTest::newRow("left") << QPoint(301, 200) << QPoint(-50, 70) << QRectF(25, 20, 35, 40);
        QTest::newRow("right") << QPoint(598, 200) << QPoint(50, 70) << QRectF(30, 20, 35, 40);
        QTest::newRow("top") << QPoint(450, 101) << QPoint(70, -50) << QRectF(30, 10, 30, 50);
        QTest::newRow("bottom") << QPoint(450, 298) << QPoint(70, 20) << QRectF(30, 20, 30, 44);
        QTest::newRow("left top") << QPoint(301, 101) << QPoint(-50, -50) << QRectF(25, 10, 35, 50);
        QTest::newRow("top right") << QPoint(598, 101) << QPoint(50, -50) << QRectF(30, 10, 35, 50);
        QTest::newRow("right bottom") << QPoint(598, 298) << QPoint(50, 20) << QRectF(30, 20, 35, 44);
        QTest::newRow("bottom left") << QPoint(301, 298) << QPoint(-50, 20) << QRectF(25, 20, 35, 44);
        QTest::newRow("an edge meets a neighbour")
            << QPoint(598, 200) << QPoint(190, 0) << QRectF(30, 20, 50, 40);
        QTest::newRow("no smaller than it may be")
            << QPoint(598, 200) << QPoint(-290, 0) << QRectF(30, 20, 15, 40);
        QTest::newRow("no smaller, from the left")
            << QPoint(301, 200) << QPoint(290, 0) << QRectF(45, 20, 15, 40);
        QTest::newRow("an edge stays in the room")
            << QPoint(450, 298) << QPoint(0, 900) << QRectF(30, 20, 30, 80);
    }
    void drags() {
        QFETCH(QPoint, from);
        QFETCH(QPoint, by);
        QFETCH(QRectF, expected);
        Room room;
        room.window("neighbour", {80, 0, 20, 70});
        ResizableWindow *window = room.window("window", {30, 20, 30, 40});
        QCOMPARE(window->geometry(), QRect(300, 100, 300, 200));
        const WindowState before = window->state;
        QSignalSpy changed(window, &ResizableWindow::placeChanged);
        room.drag(from, by);
        QCOMPARE(percent(window->state), expected);
        QCOMPARE(changed.size(), window->state == before ? 0 : 1);
        QCOMPARE(window->geometry(), window->place());
        // In a larger room the layout looks the same.
        room.resize(2000, 1000);
        QCOMPARE(window->x(), qRound(expected.x() * 20));
    }

    // If others move a window while the participant drags it, the participant's drag counts. A press without
    // a drag changes nothing.
    void othersMoveAWindowDuringADrag() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        QSignalSpy moved(window, &ResizableWindow::placeChanged);
        const auto othersMoveIt = [&] {
            window->state.xPercent = 40;
            window->apply();
            CommitPass::validateNow();
        };
        QTest::mousePress(room.windowHandle(), Qt::LeftButton, {}, {300, 64});
        QTest::mouseMove(room.windowHandle(), {350, 64});
        othersMoveIt();
        QTest::mouseRelease(room.windowHandle(), Qt::LeftButton, {}, {350, 64});
        QCOMPARE(window->state.xPercent, 15.);
        QCOMPARE(moved.size(), 1);
        QTest::mousePress(room.windowHandle(), Qt::LeftButton, {}, {350, 64});
        othersMoveIt();
        QTest::mouseRelease(room.windowHandle(), Qt::LeftButton, {}, {350, 64});
        QCOMPARE(window->state.xPercent, 40.);
        QCOMPARE(moved.size(), 1);
    }

    // Whatever the participant doesn't drag stays as others want it, also while the window still grows.
    void aWindowIsMovedWhileOthersEnlargeIt() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 30, 50});
        window->state.widthPercent = 60;
        window->apply();
        CommitPass::validateNow();
        room.drag({200, 64}, {100, 0});
        QCOMPARE(percent(window->state), QRectF(20, 10, 60, 50));
        QTRY_COMPARE(window->geometry(), QRect(200, 50, 600, 250));
    }

    void othersMoveAWindowWhileAKeyMovesIt() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        QSignalSpy moved(window, &ResizableWindow::placeChanged);
        window->setFocus(Qt::TabFocusReason);
        QTest::keyPress(window, Qt::Key_Right);
        window->state.xPercent = 40;
        window->apply();
        CommitPass::validateNow();
        QTest::keyClick(window, Qt::Key_Right);
        QVERIFY(moved.wait());
        QCOMPARE(window->state.xPercent, 12.);
    }

    void theRoomBecomesSmallerDuringADrag() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        QTest::mousePress(room.windowHandle(), Qt::LeftButton, {}, {300, 64});
        QTest::mouseMove(room.windowHandle(), {600, 164});
        room.resize(600, 300);
        QCOMPARE(window->geometry(), QRect(100, 50, 500, 250)); // as near to the mouse as there is room
        QTest::mouseRelease(room.windowHandle(), Qt::LeftButton, {}, {600, 164});
        CommitPass::validateNow();
        QTRY_COMPARE(window->geometry(), window->place());
        QCOMPARE(percent(window->state).size(), QSizeF(50, 50));
    }

    // Escape puts a window back where the others see it now.
    void aDragIsCancelledAfterOthersHaveMovedTheWindow() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        QTest::mousePress(room.windowHandle(), Qt::LeftButton, {}, {300, 64});
        QTest::mouseMove(room.windowHandle(), {350, 64});
        WindowState others = window->state;
        others.xPercent = 40;
        window->state = others;
        QTest::mouseMove(room.windowHandle(), {360, 64});
        QTest::keyClick(room.windowHandle(), Qt::Key_Escape);
        QTest::mouseRelease(room.windowHandle(), Qt::LeftButton, {}, {360, 64});
        QCOMPARE(window->state.xPercent, 40.);
    }

    void othersMaximizeAWindowDuringADrag() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        QTest::mousePress(room.windowHandle(), Qt::LeftButton, {}, {300, 64});
        QTest::mouseMove(room.windowHandle(), {350, 64});
        WindowState others = window->state;
        others.maximize = true;
        window->state = others;
        window->apply();
        CommitPass::validateNow();
        QTest::mouseMove(room.windowHandle(), {360, 64});
        QTest::mouseRelease(room.windowHandle(), Qt::LeftButton, {}, {360, 64});
        CommitPass::validateNow();
        QTRY_COMPARE(window->geometry(), window->place());
    }

    // The window needs 150 pixels, but its part of the room has only 100.
    void aNeighbourMakesWay() {
        Room room;
        room.snapping.snapToContent = false;
        ResizableWindow *narrow = room.window("a", {0, 0, 10, 50});
        ResizableWindow *next = room.window("b", {10, 0, 90, 50});
        ResizableWindow *below = room.window("c", {10, 50, 90, 50});
        QTRY_COMPARE(next->geometry(), QRect(150, 0, 850, 250));
        QCOMPARE(below->geometry(), QRect(100, 250, 900, 250));
        room.drag({997, 100}, {-200, 0});
        QCOMPARE(percent(next->state), QRectF(10, 0, 70, 50));
        QCOMPARE(next->geometry(), QRect(150, 0, 650, 250));
        room.drag({400, 248}, {0, 50});
        QCOMPARE(percent(next->state), QRectF(10, 0, 70, 60));
        room.drag({400, 298}, {0, -50});
        narrow->state.hide = true;
        narrow->apply();
        QTRY_COMPARE(next->geometry(), QRect(100, 0, 700, 250));
    }

    void aWindowThatHasMadeWayIsMoved() {
        Room room;
        room.snapping.snapToContent = false;
        room.window("a", {0, 0, 10, 50});
        ResizableWindow *next = room.window("b", {10, 0, 90, 50});
        QTRY_COMPARE(next->geometry(), QRect(150, 0, 850, 250));
        room.drag({400, 14}, {0, 100});
        QCOMPARE(percent(next->state), QRectF(15, 20, 85, 50));
    }

    void windowsThatTheParticipantMayNotChange() {
        Room room;
        ResizableWindow *below = room.window("a", {0, 0, 50, 50});
        ResizableWindow *window = room.window("b", {10, 10, 50, 50});
        room.setWindowsChangeable(false);
        const WindowState before = window->state;
        room.drag({300, 60}, {100, 100});
        QTest::mouseDClick(room.windowHandle(), Qt::LeftButton, {}, {300, 60});
        QCOMPARE(window->state, before);
        QTest::mouseClick(room.windowHandle(), Qt::LeftButton, {}, {20, 20});
        QCOMPARE(room.activeWindow(), below);
        QCOMPARE(room.order(), "ab");
    }

    void aDoubleClickFillsTheRoomAndBringsBack() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        const WindowState before = window->state;
        QSignalSpy maximized(window, &ResizableWindow::maximizeChanged);
        QSignalSpy moved(window, &ResizableWindow::placeChanged);
        QTest::mouseDClick(room.windowHandle(), Qt::LeftButton, {}, {300, 64});
        QTRY_COMPARE(window->geometry(), room.rect());
        room.drag({300, 14}, {100, 100});
        room.resize(800, 400);
        QCOMPARE(window->geometry(), room.rect());
        QTest::mouseDClick(room.windowHandle(), Qt::LeftButton, {}, {300, 14});
        QTRY_COMPARE(window->geometry(), QRect(80, 40, 400, 200));
        QCOMPARE(window->state, before);
        QCOMPARE(maximized.size(), 2);
        QCOMPARE(moved.size(), 0);
        // When the edge of a maximized window is dragged, the window begins with the size of the room.
        window->state.maximize = true;
        window->apply();
        QTRY_COMPARE(window->geometry(), room.rect());
        room.drag({798, 200}, {-200, 0});
        QCOMPARE(percent(window->state), QRectF(0, 0, 75, 100));
        QVERIFY(!window->state.maximize);
        QCOMPARE(moved.size(), 1);
    }

    void theKeyboardMovesAndResizesWindows() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        QSignalSpy moved(window, &ResizableWindow::placeChanged);
        window->setFocus(Qt::TabFocusReason);
        const auto press = [&](int key, Qt::KeyboardModifiers modifiers = {}) {
            for (int twice = 0; twice < 2; ++twice)
                QTest::keyClick(window, Qt::Key(key), modifiers);
            QVERIFY(moved.wait(test::patience));
        };
        press(Qt::Key_Right);
        QCOMPARE(window->state.xPercent, 12.);
        press(Qt::Key_Down, Qt::ShiftModifier);
        QCOMPARE(window->state.heightPercent, 54.);
        press(Qt::Key_Left, Qt::ControlModifier);
        QCOMPARE(window->state.xPercent, 11.8);
        QCOMPARE(moved.size(), 3);
        QTest::keyClick(window, Qt::Key_Return);
        QVERIFY(window->state.maximize);
        // A key that the content doesn't use is not for the frame.
        auto *content = new QWidget;
        window->setContent(content);
        content->show();
        content->setFocus();
        QTest::keyClick(content, Qt::Key_Return);
        QVERIFY(window->state.maximize);
    }

    // The keys follow each other at once, and others have just moved the window.
    void noKeyIsLost() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        window->setFocus(Qt::TabFocusReason);
        window->state.xPercent = 40;
        window->apply();
        CommitPass::validateNow();
        QTest::keyClick(window, Qt::Key_Left);
        QTest::keyClick(window, Qt::Key_Down, Qt::ShiftModifier);
        QTest::keyClick(window, Qt::Key_Return);
        QCOMPARE(percent(window->state), QRectF(39, 10, 50, 52));
        QTest::keyClick(window, Qt::Key_Return);
        QTest::keyPress(window, Qt::Key_Left);
        window->clearFocus();
        QCOMPARE(window->state.xPercent, 38.);
    }

    void theOrderOfTheWindows() {
        Room room;
        ResizableWindow *a = room.window("A", {0, 0, 50, 50});
        ResizableWindow *b = room.window("B", {10, 10, 50, 50});
        room.window("C", {20, 20, 50, 50});
        QSignalSpy raised(a, &ResizableWindow::depthChanged);
        QTest::mouseClick(room.windowHandle(), Qt::LeftButton, {}, {50, 100});
        QCOMPARE(room.order(), "BCA");
        QCOMPARE(raised.size(), 1);
        QTest::mouseClick(room.windowHandle(), Qt::LeftButton, {}, {50, 100});
        QCOMPARE(raised.size(), 1);
        ResizableWindow *top = room.window("P", {60, 60, 20, 20}, true);
        room.window("D", {30, 30, 50, 50});
        b->bringToFront();
        QCOMPARE(room.order(), "CADBP");
        QVERIFY(room.isInFront(b) && room.isInFront(top) && !room.isInFront(a));
        room.setWindowDepth(b, 0);
        QCOMPARE(room.order(), "BCADP");
        room.remove(a);
        QCOMPARE(room.order(), "BCDP");
        delete a;
        // Somebody else changes a window while the participant drags another one.
        QTest::mousePress(room.windowHandle(), Qt::LeftButton, {}, {250, 114});
        QTest::mouseMove(room.windowHandle(), {260, 114});
        b->bringToFront();
        QCOMPARE(room.order(), "DBCP");
    }

    // All of this can happen while the participant drags a window.
    void aDragIsCancelled_data() {
        QTest::addColumn<std::function<void(Room &, ResizableWindow *)>>("take");
        QTest::addColumn<bool>("isLast"); // whether the release comes before the next pass
        const auto row = [](const char *name, std::function<void(Room &, ResizableWindow *)> take) {
            QTest::newRow(name) << take << false;
            QTest::addRow("%s at the last moment", name) << take << true;
        };
        row("removed", [](Room &room, ResizableWindow *window) {
            room.remove(window);
            window->deleteLater();
        });
        row("hidden", [](Room &, ResizableWindow *window) {
            window->state.hide = true;
            window->apply();
        });
        row("maximized", [](Room &, ResizableWindow *window) {
            window->state.maximize = true;
            window->apply();
        });
        row("by Escape",
            [](Room &room, ResizableWindow *) { QTest::keyClick(room.windowHandle(), Qt::Key_Escape); });
        row("no longer changeable", [](Room &room, ResizableWindow *) { room.setWindowsChangeable(false); });
    }
    void aDragIsCancelled() {
        QFETCH(std::function<void(Room &, ResizableWindow *)>, take);
        QFETCH(bool, isLast);
        Room room;
        const QPointer<ResizableWindow> window = room.window("a", {10, 10, 50, 50});
        QSignalSpy changed(window, &ResizableWindow::placeChanged);
        QTest::mousePress(room.windowHandle(), Qt::LeftButton, {}, {300, 64});
        QTest::mouseMove(room.windowHandle(), {350, 80});
        take(room, window);
        if (!isLast)
            CommitPass::validateNow();
        QTest::mouseMove(room.windowHandle(), {400, 90});
        QTest::mouseRelease(room.windowHandle(), Qt::LeftButton, {}, {400, 90});
        QCOMPARE(changed.size(), 0);
        if (window && window->isVisible()) // the window is back where it was
            QCOMPARE(window->state.xPercent, 10.);
    }

    void everyLayoutStaysInTheRoom() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        const double odd[] = {qQNaN(), qInf(), -qInf(), 1e300, -1e300, -5, 0, 130};
        for (const double one : odd) {
            for (const double other : odd) {
                window->state.update(one, other, other, one);
                QVERIFY(room.rect().contains(window->place()));
            }
        }
    }

    void buttonsThatAppearMoveNothingElse() {
        Room room;
        ResizableWindow *window = room.window("a", {10, 10, 50, 50});
        auto *inTitle = new ButtonWithIcon("plus", "Add");
        auto *content = new QWidget;
        window->addToTitle(inTitle);
        window->addButton(new ButtonWithIcon("settings", "Settings"));
        window->setContent(content);
        QSignalSpy shown(window, &ResizableWindow::buttonsShown);
        QList<QList<QPoint>> places;
        for (const bool hides : {false, true}) {
            window->autoHideButtons = hides;
            QTest::mouseMove(room.windowHandle(), {1, 1});
            window->apply();
            CommitPass::validateNow();
            QCoreApplication::sendPostedEvents();
            places.append({inTitle->mapTo(window, QPoint()), content->pos()});
        }
        QCOMPARE(shown.size(), 1);
        QCOMPARE(places[0], places[1]);
    }

    void buttonsGoWithTheKeyboard() {
        Room room;
        QList<QLineEdit *> inputs;
        QList<QAbstractButton *> buttons;
        for (const QRect &place : {QRect(20, 20, 30, 50), QRect(60, 20, 30, 50)}) {
            ResizableWindow *window = room.window("a", place);
            window->autoHideButtons = true;
            window->setContent(inputs.emplace_back(new QLineEdit));
            window->addButton(buttons.emplace_back(new ButtonWithIcon("settings", "Settings")));
            window->apply();
        }
        QTest::mouseMove(room.windowHandle(), {5, 450});
        for (const int now : {0, 1, 0}) {
            inputs[now]->setFocus(Qt::OtherFocusReason);
            QTRY_VERIFY(buttons[now]->isVisible() && !buttons[1 - now]->isVisible());
        }
    }

    void hiddenAndRemovedWindows() {
        Room room;
        ResizableWindow *window = room.window("a", {0, 0, 50, 50});
        window->closeHides = true;
        for (int twice = 0; twice < 2; ++twice) {
            window->state.hide = true;
            window->apply();
            CommitPass::validateNow();
        }
        QCOMPARE(room.hiddenWindows(), QList{window});
        QVERIFY(!window->isVisible());
        window->state.hide = false;
        window->apply();
        CommitPass::validateNow();
        QVERIFY(window->isVisible() && room.hiddenWindows().isEmpty());
        window->closeWindow();
        QVERIFY(window->state.hide);
        CommitPass::validateNow();
        delete window;
        QVERIFY(room.hiddenWindows().isEmpty() && room.resizebleWindows().isEmpty() && !room.activeWindow());
    }
};

PALVANT_SUITE(WindowsTest)
#include "WindowsTest.moc"
