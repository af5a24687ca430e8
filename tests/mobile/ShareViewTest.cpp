#include "Program.h"
#include "SharePhone.h"
#include "lib/texts/Resource.h"
#include "mobile/SlidingBar.h"
#include "mobile/share/WhiteboardMobileView.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/VideoShareArea.h"
#include "modules/share/views/CursorView.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/ZoomArea.h"
#include "room/Room.h"
#include "room/Wire.h"
#include "support/Documents.h"
#include "support/Suite.h"

#include <QDesktopServices>

using namespace palvant;
using room::Area;
using room::Room;

namespace {

const QString sharing = "shareContentSharing";

// The colour in the middle of the page.
QColor colorIn(QWidget &window) {
    const QImage seen = window.grab().toImage();
    return seen.pixelColor(seen.width() * 2 / 3, seen.height() / 2);
}

struct Guest {
    Guest() {
        room.usersList.add({.id = "ann", .name = "Ann"});
        room.resources.add({.id = "link",
                            .convertStatus = "converted",
                            .isShared = true,
                            .name = "Our page",
                            .path = "http://a.org/",
                            .originalPath = "http://a.org/",
                            .type = "url"});
        program.start(room.link());
        QVERIFY(test::waitFor([&] { return user.sees("Participants"); }));
        room.permissions.grant(own(), sharing, false);
    }

    const QString &own() const { return room.clients().at(0)->userId; }
    mobile::WhiteboardMobileView *whiteboard() {
        return program.window().findChild<mobile::WhiteboardMobileView *>();
    }

    Room room;
    test::Program program;
    test::User &user = program.user;
};

} // namespace

class ShareViewTest final : public QObject {
    Q_OBJECT

private slots:
    void showsWhatTheRoomLooksAt() {
        Guest guest;
        Room &room = guest.room;
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        QTRY_VERIFY(guest.whiteboard());
        room.share.add({.type = Area::BANNER, .id = "b", .text = "Welcome"});
        QTRY_VERIFY(guest.user.sees("Welcome"));
        QVERIFY(!guest.whiteboard());
        room.share.select("a");
        QTRY_VERIFY(guest.whiteboard());
        // The view isn't made anew when another window opens, or when another area is removed.
        const QPointer<QWidget> board = guest.whiteboard();
        room.share.open();
        room.share.remove("b");
        QTRY_VERIFY(!PVAPI::shareGetShareAreaById("b"));
        QVERIFY(board && board == guest.whiteboard());
        // The area becomes another kind of area under the same id.
        room.share.add({.type = Area::BANNER, .id = "a", .text = "Good bye"});
        QTRY_VERIFY(guest.user.sees("Good bye"));
        room.share.remove("a");
        QTRY_VERIFY(!guest.user.sees("Good bye"));
        QTRY_VERIFY(guest.user.sees("What the host shows will appear here"));
        QCOMPARE(room.complaints(), QStringList());
    }

    // The room has two windows, and nothing is open in the first one.
    void anEmptyWindowHidesNothing() {
        Guest guest;
        Room &room = guest.room;
        room.share.open();
        const QString second = room.share.windows().at(1).id;
        room.share.add({.type = Area::BANNER, .id = "b", .windowId = second, .text = "Second"});
        QTRY_VERIFY(guest.user.sees("Second"));
        room.share.add({.type = Area::BANNER, .id = "a", .text = "First"});
        QTRY_VERIFY(guest.user.sees("First"));
        for (const bool isHidden : {true, false}) { // at the computers
            room.call("controlPanel", "updateViewSettings",
                      {room::values(room::ModuleWindow{
                          .name = "shareWindow", .hidden = isHidden, .uid = "w4", .modelId = "s1"})});
            QTRY_VERIFY(guest.user.sees(isHidden ? "Second" : "First"));
        }
        room.share.remove("a");
        QTRY_VERIFY(guest.user.sees("Second"));
        room.permissions.grant(guest.own(), sharing);
        QTRY_VERIFY(guest.user.find("Choose what everyone sees"));
        QVERIFY(test::manage(guest.user, "Close this"));
        QTRY_VERIFY(!room.share.find("b"));
        QCOMPARE(room.complaints(), QStringList());
    }

    void streamsGoOnInAnotherLanguage() {
        Guest guest;
        Room &room = guest.room;
        room.share.add({.type = Area::VIDEO, .id = "a", .isPlaying = true});
        QTRY_COMPARE(room.streams.players("videoa"), 1u);
        emit Resource::i().textsChanged();
        QTRY_COMPARE(room.streams.plays().count("videoa"), 2);
        QTRY_COMPARE(room.streams.players("videoa"), 1u);
        const auto area = std::dynamic_pointer_cast<share::VideoShareArea>(PVAPI::shareGetShareAreaById("a"));
        QVERIFY(area && area->netStream());
    }

    void whatIsHiddenIsForHosts() {
        Guest guest;
        guest.room.resources.add({.id = "plan", .isShared = true, .name = "Surprise party"});
        guest.room.share.add({.type = Area::DOCUMENT, .id = "a", .resource = "plan", .isHidden = true});
        const QString notice = "The host has hidden this for now";
        QTRY_VERIFY(guest.user.sees(notice));
        QVERIFY(!guest.user.sees("Surprise party"));
        guest.room.permissions.grant(guest.own(), sharing);
        QTRY_VERIFY(!guest.user.sees(notice));
        QTRY_VERIFY(guest.user.sees("Surprise party"));
        guest.room.permissions.grant(guest.own(), sharing, false);
        QTRY_VERIFY(guest.user.sees(notice));
    }

    void onlyWhoMayShareChooses() {
        Guest guest;
        Room &room = guest.room;
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        room.share.add({.type = Area::BANNER, .id = "b", .name = "Board"});
        QTRY_VERIFY(guest.user.sees("Banner"));
        const QString manage = "Choose what everyone sees";
        QVERIFY(!guest.user.find(manage));
        room.permissions.grant(guest.own(), sharing);
        // The participant's own selection changes at once.
        room.hold("share.setActiveArea");
        QVERIFY(test::manage(guest.user, "Switch to...", "Whiteboard"));
        QTRY_VERIFY(guest.whiteboard());
        room.release("share.setActiveArea");

        QDesktopServices::setUrlHandler("http", this, "open");
        QVERIFY(test::manage(guest.user, "Open a file or a link", "Our page"));
        QTRY_COMPARE(m_opened, QStringList("http://a.org/"));
        QDesktopServices::unsetUrlHandler("http");

        QVERIFY(test::manage(guest.user, "Close this"));
        QTRY_VERIFY(!guest.whiteboard() && guest.user.sees("Banner"));
        QVERIFY(guest.user.press(manage));
        room.permissions.grant(guest.own(), sharing, false);
        QTRY_VERIFY(!guest.user.find("Close this"));
    }

    void pagesTurnForEverybody() {
        Guest guest;
        Room &room = guest.room;
        room.share.add({.type = Area::DOCUMENT, .id = "a", .resource = "plan", .page = 1});
        QTRY_VERIFY(guest.user.sees("This can't be shown on this device"));
        // The server sends the document only after the area.
        room.portal.files["/files/my%20plan"] = {.body = test::pdf({Qt::red, Qt::green, Qt::blue}),
                                                 .type = "application/octet-stream"};
        room::Resource plan{
            .id = "plan", .convertStatus = "converted", .path = "files/my plan", .type = "document"};
        room.resources.add(plan);
        const auto color = [&] { return colorIn(guest.program.window()); };
        QTRY_COMPARE(color(), QColor(Qt::green));
        QVERIFY(!guest.user.find("Page 2 of 3")->isEnabled());
        const auto swipe = [&] { test::swipe(guest.program.window()); };
        swipe(); // does nothing, because the right is missing
        room.permissions.grant(guest.own(), sharing);
        QTRY_VERIFY(guest.user.find("Page 2 of 3")->isEnabled());
        swipe();
        QTRY_COMPARE(color(), QColor(Qt::blue));
        swipe(); // does nothing, because this is the last page

        QVERIFY(guest.user.press("Page 3 of 3"));
        auto *list = static_cast<QListView *>(guest.user.find("Go to page"));
        QVERIFY(list);
        const auto marked = [list] { return list->selectionModel()->selectedIndexes().value(0).row(); };
        QCOMPARE(marked(), 2);
        room.share.turnTo("a", 1); // another participant turns the page first
        QTRY_COMPARE(marked(), 1);
        test::tap(list->viewport(), list->visualRect(list->model()->index(0, 0)).center());
        QTRY_COMPARE(color(), QColor(Qt::red));
        QCOMPARE(room.commands().count("share.setCurrentPage"), 2);

        // Two fingers zoom the page, although the board lies over it.
        const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
        QWindow *window = guest.program.window().windowHandle();
        const auto touch = [&] { return QTest::touchEvent(window, screen.get()); };
        touch().press(0, {300, 180}).press(1, {340, 180});
        touch().move(0, {280, 180}).move(1, {360, 180});
        touch().release(0, {280, 180}).release(1, {360, 180});
        QCOMPARE(guest.program.window().findChild<ZoomArea *>()->scale(), 2.);

        // The document gets another file under the same id.
        room.portal.files["/files/new"] = {.body = test::pdf({Qt::yellow}), .type = "application/pdf"};
        plan.path = "files/new";
        room.resources.add(plan);
        QTRY_COMPARE(color(), QColor(Qt::yellow));
    }

    void nothingIsBlankBetweenTwoDocuments() {
        Guest guest;
        const auto show = [&](const QString &id, const QColor &color) {
            guest.room.portal.files["/files/" + id] = {.body = test::pdf({color}), .type = "application/pdf"};
            guest.room.resources.add(
                {.id = id, .convertStatus = "converted", .path = "files/" + id, .type = "document"});
            guest.room.share.add({.type = Area::DOCUMENT, .id = id, .resource = id});
        };
        show("red", Qt::red);
        QTRY_COMPARE(colorIn(guest.program.window()), QColor(Qt::red));
        show("blue", Qt::blue);
        QStringList seen;
        QTRY_VERIFY((seen << colorIn(guest.program.window()).name()).last() == "#0000ff");
        seen.removeDuplicates();
        QCOMPARE(seen, QStringList({"#ff0000", "#0000ff"}));
    }

    void thePointerSaysWhoseItIs() {
        Guest guest;
        guest.room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        QTRY_VERIFY(guest.whiteboard());
        auto *pointer = guest.whiteboard()->findChild<share::CursorView *>();
        QVERIFY(pointer->isHidden());
        guest.room.share.point({0.5, 0.25, true, "ann", "a"});
        QTRY_VERIFY(pointer->isVisible());
        QCOMPARE(pointer->accessibleName(), "Ann");
        const QPoint middle = pointer->parentWidget()->rect().center();
        QTRY_VERIFY(std::abs(pointer->x() - middle.x()) <= 1 && pointer->y() < middle.y());
        guest.room.share.point({0.5, 0.25, false, "", "a"});
        QTRY_VERIFY(pointer->isHidden());
        // At the edge of the screen the name is on the other side.
        guest.program.window().resize(400, 800);
        guest.room.share.point({0.9, 0.25, true, "ann", "a"});
        QTRY_VERIFY(pointer->isVisible());
        QTRY_VERIFY(pointer->parentWidget()->rect().contains(pointer->geometry()));
        guest.room.share.point({1e300, 0.25, true, "ann", "a"});
        QTRY_VERIFY(pointer->isHidden());
    }

    void oneAtATimeMovesThePointer() {
        Guest guest;
        Room &room = guest.room;
        const auto right = [&](bool value) { room.permissions.grant(guest.own(), "sharePointer", value); };
        const auto told = [&] { return room.share.find("a")->pointer; };
        const auto count = [&] { return room.commands().count("share.setPointer"); };
        room.share.add({.type = Area::WHITEBOARD, .id = "a"});
        QTRY_VERIFY(guest.whiteboard());
        right(false);
        QTRY_VERIFY(!guest.user.find("Pointer"));
        right(true);
        QVERIFY(guest.user.press("Pointer"));
        const auto *button = qobject_cast<QAbstractButton *>(guest.user.find("Pointer"));
        QVERIFY(!button->isChecked()); // the server may refuse
        QTRY_VERIFY(told().isVisible && button->isChecked());
        room.share.point({0.5, 0.5, true, "", "a"});
        auto *mark = guest.whiteboard()->findChild<share::CursorView *>();
        const QPoint middle = mark->parentWidget()->rect().center();
        QTRY_VERIFY(mark->isVisible() && (mark->pos() - middle).manhattanLength() <= 2);

        QWindow *window = guest.program.window().windowHandle();
        QPoint at;
        const auto take = [&] {
            at = mark->mapTo(&guest.program.window(), QPoint(5, 5));
            QTest::mousePress(window, Qt::LeftButton, {}, at);
        };
        const auto drag = [&](QPoint way) { QTest::mouseMove(window, at += way); };
        const auto letGo = [&] { QTest::mouseRelease(window, Qt::LeftButton, {}, at); };
        const int before = int(count());
        take();
        letGo();
        take();
        drag({-40, 20});
        QTRY_COMPARE(told().userId, guest.own());
        drag({-40, 20});
        letGo();
        QTRY_VERIFY(told().userId.isEmpty() && told().x < 0.5 && told().y > 0.5);
        const QRectF page(mark->parentWidget()->rect());
        QVERIFY(page.contains(mark->geometry().topLeft()));
        QVERIFY(count() > before && count() < before + 5);

        // A finger can also drag the mark. Meanwhile, other fingers don't zoom the page.
        const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
        const auto touch = [&] { return QTest::touchEvent(window, screen.get()); };
        at = mark->mapTo(&guest.program.window(), QPoint(5, 5));
        touch().press(0, at);
        touch().move(0, at + QPoint(20, 0)).press(1, at + QPoint(60, 0));
        touch().move(0, at + QPoint(40, 0)).move(1, at + QPoint(100, 0));
        QTRY_COMPARE(told().userId, guest.own());
        touch().release(0, at + QPoint(40, 0)).release(1, at + QPoint(100, 0));
        QTRY_VERIFY(told().userId.isEmpty());
        QCOMPARE(guest.program.window().findChild<ZoomArea *>()->scale(), 1.);
        QCOMPARE(mark->mapTo(&guest.program.window(), QPoint(5, 5)), at + QPoint(40, 0));

        // Ann holds the pointer until she leaves the room.
        room.share.point({0.5, 0.5, true, "ann", "a"});
        QTRY_COMPARE(mark->accessibleName(), "Ann");
        take();
        drag({-40, 0});
        letGo();
        QCOMPARE(told().userId, "ann");
        room.usersList.remove("ann");
        QTRY_COMPARE(mark->accessibleName(), "");
        take();
        drag({-40, 0});
        QTRY_COMPARE(told().userId, guest.own());

        // The pointer is released when the participant loses the right, and when another area is shown.
        right(false);
        QTRY_COMPARE(told().userId, "");
        letGo();
        right(true);
        QTRY_VERIFY(guest.user.find("Pointer"));
        take();
        drag({-20, 0});
        QTRY_COMPARE(told().userId, guest.own());
        room.share.add({.type = Area::BANNER, .id = "b", .text = "Welcome"});
        QTRY_COMPARE(told().userId, "");
        letGo();
        QCOMPARE(room.complaints(), QStringList());
    }

    void whoDrawsHasTheRoom() {
        Guest guest;
        Room &room = guest.room;
        const auto right = [&](bool value) { room.permissions.grant(guest.own(), "shareDrawing", value); };
        const auto shapes = [&] { return room.share.find("a")->blocks[0].layers[0].shapes.size(); };
        room.share.add({.type = Area::WHITEBOARD, .id = "a", .blocks = {room::Block::page(0, "layer")}});
        QTRY_VERIFY(guest.whiteboard());
        right(false);
        QTRY_VERIFY(!guest.user.find("Pen"));
        right(true);
        QVERIFY(guest.user.press("Pen"));
        auto *board = guest.whiteboard()->findChild<share::WhiteBoardExtended *>();
        QWindow *window = guest.program.window().windowHandle();
        const auto draw = [&](bool isEnded = true) {
            const QPoint at = board->mapTo(&guest.program.window(), board->rect().center());
            QTest::mousePress(window, Qt::LeftButton, {}, at);
            QTest::mouseMove(window, at + QPoint(30, 0));
            if (isEnded)
                QTest::mouseRelease(window, Qt::LeftButton, {}, at + QPoint(30, 0));
        };
        // While a tool is chosen, the board has the whole height, and no stroke changes this.
        QTRY_COMPARE(board->height(), guest.program.window().height());
        // On a phone held upright, the tools are above the board. They don't move when one of them is chosen:
        // where the pen was, a second tap would hit the button that clears the drawing.
        const QSize lying = guest.program.window().size();
        guest.program.window().resize(360, 640);
        QTRY_COMPARE(board->width(), 360);
        const auto pen = [&] { return guest.user.find("Pen")->mapTo(&guest.program.window(), QPoint()); };
        QVERIFY(guest.user.press("Pen"));
        QTRY_COMPARE(guest.program.window().findChild<mobile::SlidingBar *>()->hiddenHeight(), 0);
        const QPoint before = pen();
        QVERIFY(guest.user.press("Pen"));
        QTest::qWait(300);
        QCOMPARE(pen(), before);
        guest.program.window().resize(lying);
        QTRY_COMPARE(board->height(), lying.height());
        for (std::size_t i = 1; i < 4; ++i) {
            draw();
            QTRY_COMPARE(shapes(), i);
            QTest::qWait(150);
            QCOMPARE(board->height(), guest.program.window().height());
        }
        // Two fingers zoom, even while a tool is chosen.
        const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
        const auto touch = [&] { return QTest::touchEvent(window, screen.get()); };
        touch().press(0, {400, 180});
        touch().move(0, {401, 180}).press(1, {441, 180});
        touch().move(0, {381, 180}).move(1, {461, 180});
        touch().release(0, {381, 180}).release(1, {461, 180});
        QCOMPARE(guest.program.window().findChild<ZoomArea *>()->scale(), 2.);

        // If the participant loses the right during a stroke, the stroke is dropped.
        draw(false);
        right(false);
        QTRY_VERIFY(!guest.user.find("Pen"));
        QTest::mouseRelease(window, Qt::LeftButton, {}, {300, 200});
        QTRY_VERIFY(board->height() < guest.program.window().height());
        QCOMPARE(shapes(), 3u);
        right(true);
        QTRY_VERIFY(guest.user.find("Pen"));
        QCOMPARE(room.complaints(), QStringList());
    }

public slots:
    void open(const QUrl &address) { m_opened << address.toString(); }

private:
    QStringList m_opened;
};

PALVANT_SUITE(ShareViewTest)
#include "ShareViewTest.moc"
