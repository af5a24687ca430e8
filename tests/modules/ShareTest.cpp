#include "core/PlayerType.h"
#include "lib/clock/Clock.h"
#include "modules/ShareClient.h"
#include "modules/share/model/BannerShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/model/ExternalVideoShareArea.h"
#include "modules/share/model/StreamDesktopShareArea.h"
#include "modules/share/model/VideoShareArea.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/Button.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::share;
using room::Area;
using room::Block;
using room::Room;
using room::Shape;
using Client = test::ShareClient;

namespace {

const QString FAMILY = "org.zelvora.palvant.modules.share.model.area.";

QVariantList pointer(const QString &areaId) {
    return {0.25, 0.5, true, "anna", areaId};
}

Shape stroke(const QString &id) {
    return Shape::drawn("pen", id, {10, 20}, {{0, 0}, {5, 5}});
}

QByteArray png(QSize size, QColor color) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(color);
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

// Lists the commands that it gets.
class Player final : public IVideoPlayer {
public:
    QStringList told;
    void play() override { told << "play"; }
    void pause() override { told << "pause"; }
    void seek(double seconds) override { told << QString::number(seconds); }
};

} // namespace

class ShareTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void cleanup() { PlayerType::setType(PlayerType::MOBILE); }

    void areasTravel() {
        Room room;
        room.resources.add({.id = "r", .name = "Plan"});
        room.usersList.add({.id = "anna", .name = "Anna"});
        Client client(room);
        const QVariantList block{1, 1, "layer", 3, "Layer 3", 0, "0", "layer"};
        const auto head = [](const char *kind) { return QVariantList{FAMILY + kind, "a", "Name", "s1"}; };
        const std::pair<QVariantList, QString> areas[]{
            {{"", "a", "Name", "s1"}, "Name"},
            {{"", "a", "", "s1"}, "Nothing chosen yet"},
            {head("ChooseShareArea") + QVariantList{"anna"}, "Name"},
            {head("WhiteBoardShareArea") + block + pointer("a") + QVariantList{3}, "Whiteboard 3"},
            {head("WhiteBoardShareArea") + block + pointer("a") + QVariantList{0}, "Name"},
            {head("DocumentShareArea") + block + pointer("a") + QVariantList{0, "r", 2, true}, "Plan"},
            {head("DocumentShareArea") + block + pointer("a") + QVariantList{0, "x", 0, false}, "Name"},
            {head("BannerShareArea") + QVariantList{"r", "Text", 24, "http://a.example"}, "Plan"},
            {head("BannerShareArea") + QVariantList{"x", "", 12, ""}, "Name"},
            {head("BannerShareArea") + QVariantList{"", "Text", 12, ""}, "Banner"},
            {head("UploadShareArea") + QVariantList{""}, "Name"},
            {head("VideoShareArea") + QVariantList{"r", 640, 360, 60, true, 1500}, "Plan"},
            {head("ExternalVideoShareArea") + QVariantList{"r", true, 1500}, "Name"},
            {head("DesktopShareArea") + QVariantList{"anna", true}, "Anna - Desktop"},
            {head("StreamDesktopShareArea") + QVariantList{"", false}, "Nobody - Desktop"},
        };
        for (const auto &[values, label] : areas) {
            ParamsReader in(values + QVariantList{"next"});
            const AreaPointer area = in.readObject<AbstractShareArea>();
            QVERIFY2(area, qPrintable(values.first().toString()));
            QCOMPARE(in.paramsList(), QVariantList{"next"});
            QCOMPARE(area->label(), label);
            area->name = values.at(2).toString(); // a video has taken over the name of its file
            QCOMPARE(toArgument(*area), values);
        }
        // Only the participant who uploads a file knows its name.
        ParamsReader upload(head("UploadShareArea") + QVariantList{"unknown"});
        QCOMPARE(upload.readObject<AbstractShareArea>()->label(), "A file is arriving");
    }

    void followsTheServer() {
        Room room;
        Client client(room);
        QCOMPARE(client.all(), " ()");
        room.share.add({.type = Area::CHOICE, .id = "a"});
        room.share.add({.type = Area::WHITEBOARD, .id = "b"});
        room.share.add({.type = Area::DOCUMENT, .id = "c", .name = "C", .resource = "plan"});
        client.hear();
        QCOMPARE(client.all(), "Nothing chosen yet, Whiteboard 1, C* (C)");
        const AreaPointer board = client.area("b"), choice = client.area("a");
        const auto document = client.area<DocumentShareArea>("c");

        // The resources come after the areas.
        room.resources.add({.id = "plan", .name = "Plan"});
        room.share.turnTo("c", 4);
        client.call("setCurrentPage", {"b", 1});
        QCOMPARE(client.all(), "Nothing chosen yet, Whiteboard 1, Plan* (Plan)");
        QCOMPARE(document->currentPage(), 4);
        QCOMPARE(document->currentBlockId(), "0");

        // The whiteboard keeps its type, and the other area becomes a banner in the same place.
        room.share.add({.type = Area::WHITEBOARD, .id = "b", .index = 7});
        room.share.add({.type = Area::BANNER, .id = "a"});
        room.share.select("a");
        room.share.point({0.5, 0.25, true, "anna", "c"});
        client.hear();
        QCOMPARE(client.all(), "Banner*, Whiteboard 7, Plan (Banner)");
        QCOMPARE(client.area("b"), board);
        QVERIFY(client.area("a") != choice);
        QCOMPARE(document->cursorModel.userId(), "anna");
        QCOMPARE(document->cursorModel.y(), 0.25);

        room.share.remove("b");
        room.share.remove("a");
        client.hear();
        QCOMPARE(client.all(), "Plan* (Plan)");
        QCOMPARE(room.complaints(), QStringList());
    }

    // Commands in an odd order, or about things that don't exist, do no harm.
    void standsOddOrders() {
        Room room;
        Client client(room);
        const auto areas = [](const std::vector<Area> &areas) { return QVariantList{room::values(areas)}; };
        const Area first{.type = Area::BANNER, .id = "a", .name = "A", .windowId = "s1"};

        // The selection comes before its area.
        client.call("setActiveArea", {"s1", "a"});
        QCOMPARE(client.all(), " ()");
        client.call("addAreas", areas({first}));
        QCOMPARE(client.all(), "Banner* (Banner)");
        // The same area again, an area of an unknown window, and an area without a type.
        client.call("addAreas", areas({first,
                                       {.id = "b", .name = "B", .windowId = "s9"},
                                       {.id = "c", .name = "C", .windowId = "s1"}}));
        QCOMPARE(client.all(), "Banner, C* (C)");
        client.call("setActiveArea", {"s1", ""});
        QCOMPARE(client.all(), "Banner, C (C)");

        client.call("updateShareAreas", areas({{.id = "x", .name = "X"}}));
        client.call("setActiveArea", {"s9", "a"});
        client.call("setPointer", {room::values(room::Pointer{.areaId = "a"})});
        client.call("setAreaHidden", {"a", true});
        for (const char *command : {"playVideo", "finishVideo", "playExternalVideo", "pauseExternalVideo"})
            client.call(command, {"a"});
        client.call("removeShareAreas", {room::values(std::vector<QString>{"x", "c", "x"})});
        client.call("removeShareWindows", {room::values(std::vector<QString>{"s9"})});
        QCOMPARE(client.all(), "Banner (C)");
        QCOMPARE(room.complaints(), QStringList());

        // A list with one record that can't be read is refused as a whole.
        QVariantList faulty = room::values(std::vector<Area>{{.id = "d"}, {.id = "e"}}).toList();
        for (const QVariant &type : {QVariant("of the future"), QVariant(5)}) {
            faulty[5] = type;
            client.call("addAreas", {QVariant(faulty)});
        }
        room::ShareWindow window{.id = "s1", .areas = {{.id = "f", .name = "F"}}};
        QVariantList cut = room::values(std::vector{window}).toList();
        cut.removeLast();
        client.call("updateShareWindows", {QVariant(cut)});
        QCOMPARE(client.all(), "Banner (C)");
        QTRY_COMPARE(room.complaints().size(), 3);

        // When a window is sent again, its areas are recognised by their ids. An area whose type has changed
        // gets a new record in the same place.
        const AreaPointer banner = client.area("a");
        window.areas = {{.id = "g", .name = "G"}, first};
        window.selectedAreaId = "g";
        client.call("updateShareWindows", {room::values(std::vector{window, {.id = "s2"}})});
        QCOMPARE(client.all(), "Banner, G* (G);  ()");
        QCOMPARE(client.area("a"), banner);
        window.areas[1].type = Area::CHOICE;
        client.call("addShareWindows", {room::values(std::vector{window})});
        QCOMPARE(client.all(), "A, G* (G);  ()");
    }

    void aWindowGoesWithItsPlace() {
        Room room;
        Client client(room);
        room.share.add({.type = Area::BANNER, .id = "a"});
        client.hear();
        QCOMPARE(client.all(), "Banner* (Banner)");
        room.call("controlPanel", "removeViews", {QVariant(QVariantList{"w1", "w4"})});
        client.hear();
        QCOMPARE(client.all(), "");
        QVERIFY(PVAPI::shareGetAllAreasForMobile().isEmpty());
    }

    void aRoomLeftAndJoinedAgain() {
        Room room;
        room.share.add({.type = Area::BANNER, .id = "a"});
        Client client(room);
        QCOMPARE(client.all(), "Banner* (Banner)");
        room.hold("share.getVideoOffset");
        room.share.add({.type = Area::VIDEO, .id = "v", .name = "Film", .isPlaying = true, .position = 500});
        client.hear();
        PVAPI::shareGetVideoOffset("v");
        QVERIFY(room.waitFor("share.getVideoOffset"));
        room.share.add(
            {.type = Area::WHITEBOARD, .id = "b", .blocks = {Block::page(0, "b1", {stroke("one")})}});
        client.hear();
        room.hold("share.clearLayer");
        client.share.controller()->drawings.clearLayerOnServer("b1");
        QCOMPARE(client.drawings("b"), "b1*:");
        client.participant.leave();
        QCOMPARE(client.all(), "");

        client.enter();
        QCOMPARE(client.all(), "Banner, Film, Whiteboard 1* (Whiteboard 1)");
        QCOMPARE(client.drawings("b"), "b1*:one"); // the server hasn't cleared it
        room.answer("share.getVideoOffset", 9000);
        room.release("share.getVideoOffset");
        client.hear();
        QCOMPARE(client.area<VideoShareArea>("v")->offsetTime(), 500);

        // When a replay jumps back, what it reads again updates the records that are there.
        PlayerType::setType(PlayerType::OFFLINE_REPLAY);
        const AreaPointer banner = client.area("a");
        client.participant.notices.clear();
        PVAPI::rewindModules();
        QTRY_VERIFY(client.participant.notices.contains("Room"));
        QCOMPARE(client.area("a"), banner);
    }

    // --- What the participant does

    void asksTheServer() {
        Room room;
        Client client(room);
        const auto select = [&](const char *id) { PVAPI::shareSetActiveAreaOnServer("s1", id); };
        PVAPI::shareCreateNewEmptyArea("s1");
        client.settle();
        QCOMPARE(client.all(), "Nothing chosen yet* (Nothing chosen yet)");
        const AreaPointer choice = client.model.shareWindowsList.first()->selectedArea();
        WhiteBoardShareArea board;
        board.id = choice->id;
        PVAPI::shareAreaTypeChoose(board, ShareAreaTypes::WHITEBOARD, "s1");
        room.share.add({.type = Area::DOCUMENT, .id = "d", .name = "D"});
        client.settle();
        QCOMPARE(client.all(), "Whiteboard 1, D* (D)");

        // When somebody turns to a page for the first time, the page gets a block to draw on.
        const auto document = client.area<DocumentShareArea>("d");
        client.asked();
        PVAPI::shareSetPageOnServer("d", 0);
        PVAPI::shareSetPageOnServer("d", 2);
        QCOMPARE(document->currentPage(), 0);
        QCOMPARE(client.asked(), QStringList({"addNewBlocks", "setCurrentPage"}));
        QCOMPARE(document->currentPage(), 2);
        QCOMPARE(document->currentBlockId(), "2");
        PVAPI::shareSetPageOnServer("d", 0);
        PVAPI::shareSetPageOnServer("x", 1);
        QCOMPARE(client.asked(), QStringList("setCurrentPage"));
        QCOMPARE(document->currentBlockId(), "0");

        PVAPI::shareChangeAreaParameterOnServer("d", "scale", 2);
        PVAPI::shareChangeAreaParameterOnServer("d", "hidden", true);
        QVERIFY(room.waitFor("share.setAreaHidden")); // settle() would take it for its own command
        CursorModelVO cursor;
        cursor.shareAreaId = "d";
        cursor.isVisible = true;
        PVAPI::shareSendCursorData(cursor);
        client.settle();
        QVERIFY(document->cursorModel.isVisible && document->cursorModel.x == 0);

        select(choice->id().toLatin1());
        client.settle();
        QCOMPARE(client.all(), "Whiteboard 1*, D (Whiteboard 1)");
        select("d");
        QCOMPARE(client.all(), "Whiteboard 1, D* (D)");
        PVAPI::shareRemoveArea("s1", "d");
        client.settle();
        QCOMPARE(client.all(), "Whiteboard 1* (Whiteboard 1)");

        PVAPI::shareAddShareWindowOnServer();
        client.settle();
        QCOMPARE(client.all(), "Whiteboard 1* (Whiteboard 1); Nothing chosen yet* (Nothing chosen yet)");
        PVAPI::shareRemoveShareWindowOnServer("s1");
        client.settle();
        QCOMPARE(client.all(), "Nothing chosen yet* (Nothing chosen yet)");
        QCOMPARE(room.complaints(), QStringList());
    }

    // If the server is slow, a tab that the participant has left again doesn't come back. If it refuses the
    // last choice, the one before holds.
    void tabsChangeFasterThanTheRoom() {
        Room room;
        for (const QString id : {"a", "b", "c"})
            room.share.add({.type = Area::BANNER, .id = id});
        Client client(room);
        const WindowPointer window = client.model.shareWindowsList.first();
        QStringList seen;
        connect(window.get(), &Record::fieldChanged, this, [&] { seen << window->selectedAreaId; });
        room.hold("share.setActiveArea");
        for (const char *id : {"a", "b", "unknown"})
            PVAPI::shareSetActiveAreaOnServer("s1", id);
        room.release("share.setActiveArea");
        client.settle();
        QCOMPARE(seen, QStringList({"a", "b", "unknown", "b"}));

        // Another host chooses a tab a moment earlier.
        seen.clear();
        room.hold("share.setActiveArea");
        PVAPI::shareSetActiveAreaOnServer("s1", "a");
        room.share.select("c");
        client.hear();
        room.release("share.setActiveArea");
        client.settle();
        QCOMPARE(seen, QStringList("a"));

        // Another host closes the tab that the participant has just chosen.
        seen.clear();
        room.hold("share.setActiveArea");
        PVAPI::shareSetActiveAreaOnServer("s1", "b");
        room.share.remove("b");
        client.hear();
        room.release("share.setActiveArea");
        client.settle();
        QCOMPARE(seen, QStringList({"b", "a"}));
    }

    // If the server is slow, the participant turns on from the page that they have asked for last.
    void pagesTurnFasterThanTheRoom() {
        Room room;
        room.share.add({.type = Area::DOCUMENT, .id = "d"});
        Client client(room);
        const auto document = client.area<DocumentShareArea>("d");
        QList<int> seen;
        connect(document.get(), &Record::fieldChanged, this, [&](const QString &field) {
            if (field == document->nextPage.name())
                seen << document->nextPage;
        });
        room.hold("share.addNewBlocks");
        room.hold("share.setCurrentPage");
        for (const int page : {1, 0, 1, 1, 2})
            PVAPI::shareSetPageOnServer("d", page);
        const QStringList block{"addNewBlocks", "setCurrentPage"}, known{"setCurrentPage"};
        QCOMPARE(client.asked(), block + known + known + block);
        QCOMPARE(document->currentPage(), 0);
        room.release("share.addNewBlocks");
        room.release("share.setCurrentPage");
        client.settle();
        QCOMPARE(document->currentPage(), 2);

        room.fail("share.setCurrentPage");
        PVAPI::shareSetPageOnServer("d", 1);
        QTRY_COMPARE(seen, QList<int>({1, 0, 1, 2, 1, 2}));
    }

    void sharesResources_data() {
        QTest::addColumn<PlayerType::Type>("player");
        QTest::addColumn<QString>("type");
        QTest::addColumn<QString>("status");
        QTest::addColumn<QString>("kind");
        QTest::addColumn<int>("blocks");
        const PlayerType::Type phone = PlayerType::MOBILE, web = PlayerType::WEB;
        const auto row = [](const char *name, PlayerType::Type player, const QString &type,
                            const QString &status, const QString &kind, int blocks) {
            QTest::newRow(name) << player << type << status << kind << blocks;
        };
        row("a video", phone, "video", "converted", Area::VIDEO, 0);
        row("a link to a video", phone, "url", "converted", Area::LINKED_VIDEO, 0);
        row("another link", phone, "url", "converting", Area::DOCUMENT, 1);
        row("a document", phone, "document", "converted", Area::DOCUMENT, 1);
        row("a document on the web", web, "document", "converted", Area::DOCUMENT, 2);
        row("a picture on the web", web, "image", "converted", Area::DOCUMENT, 1);
    }
    void sharesResources() {
        QFETCH(PlayerType::Type, player);
        QFETCH(QString, type);
        QFETCH(QString, status);
        QFETCH(QString, kind);
        QFETCH(int, blocks);
        Room room;
        room.resources.add({.id = "r", .convertStatus = status, .name = "R", .type = type});
        room.resources.add({.id = "other"});
        Client client(room);
        PlayerType::setType(player);
        PVAPI::shareResourceSelectFromBlock({"r", "other"}, {});
        client.settle();
        client.settle(); // what follows from the server's answer
        const AreaPointer area = client.model.shareWindowsList.first()->selectedArea();
        QVERIFY(area);
        QCOMPARE(area->type(), kind);
        QCOMPARE(area->label(), "R");
        if (const auto document = std::dynamic_pointer_cast<DocumentShareArea>(area))
            QCOMPARE(document->whiteBoardBlocks.size(), blocks);
        QCOMPARE(room.complaints(), QStringList());
    }

    // A file is chosen for an empty tab. If somebody has opened something there in the meantime, the file
    // gets a tab of its own.
    void aResourceReplacesNothing() {
        Room room;
        room.resources.add({.id = "r", .name = "R", .type = "image"});
        room.share.add({.type = Area::CHOICE, .id = "a"});
        Client client(room);
        ChooseShareArea place;
        place.id = "a";
        place.shareWindowId = "s1";
        for (const QString expected : {"R* (R)", "R, R* (R)"}) {
            PVAPI::shareResourceSelected({"r"}, place);
            client.settle();
            QCOMPARE(client.all(), expected);
        }
    }

    void findsAWindowForAResource() {
        Room room;
        room.resources.add({.id = "r", .name = "R", .type = "image"});
        Client client(room);
        PVAPI::shareResourceSelectFromBlock({"unknown"}, {});
        PVAPI::shareRemoveShareWindowOnServer("s1");
        client.settle();
        QCOMPARE(client.all(), "");
        room.forget();

        // A new window is opened, and the resource takes the place of its empty area. If the server opens no
        // window, the client sends nothing else.
        room.answer("share.addNewShareWindow", QVariant());
        PVAPI::shareResourceSelectFromBlock({"r"}, {});
        client.settle();
        QCOMPARE(client.asked(), QStringList("addNewShareWindow"));
        room.answer("share.addNewShareWindow", [&](const room::Command &) {
            room.share.open();
            return QVariant(); // some servers answer so when they have done what was asked
        });
        PVAPI::shareResourceSelectFromBlock({"r"}, {});
        client.settle();
        client.settle();
        QCOMPARE(client.all(), "R* (R)");

        // If there are several windows, a phone uses the first one. At a computer, the participant chooses.
        PVAPI::shareAddShareWindowOnServer();
        client.settle();
        PVAPI::shareResourceSelectFromBlock({"r"}, {});
        client.settle();
        QCOMPARE(client.all(), "R, R* (R); Nothing chosen yet* (Nothing chosen yet)");
        PlayerType::setType(PlayerType::WEB);
        const QSignalSpy wanted(client.share.controller(), &ShareController::windowWanted);
        client.asked();
        PVAPI::shareResourceSelectFromBlock({"r"}, {3, 4});
        QCOMPARE(client.asked(), QStringList());
        QCOMPARE(wanted.value(0), (QVariantList{QStringList("r"), QPoint(3, 4)}));
    }

    // --- Drawings

    void drawingsAreNotClosedByMistake() {
        Room room;
        for (const QString id : {"a", "b"})
            room.share.add({.type = Area::WHITEBOARD, .id = id, .blocks = {Block::page(0, id + "1")}});
        room.share.open();
        Client client(room);
        room.share.draw("a1", stroke("one"));
        client.hear();
        client.asked();
        const auto boxes = [&] { return client.participant.boxes(); };
        PVAPI::shareRemoveArea("s1", "b");
        PVAPI::shareRemoveShareWindowOnServer("s2");
        QCOMPARE(client.asked(), QStringList({"removeShareArea", "removeShareWindow"}));

        PVAPI::shareRemoveShareWindowOnServer("s1");
        test::tap(boxes().first()->cancelButton);
        PVAPI::shareRemoveArea("s1", "a");
        QCOMPARE(client.asked(), QStringList());
        test::tap(boxes().first()->okButton);
        QCOMPARE(client.asked(), QStringList("removeShareArea"));

        // While the participant still reads the question, another host closes the whiteboard, or shows
        // something else in its place.
        for (const bool isClosed : {true, false}) {
            room.share.add(
                {.type = Area::WHITEBOARD, .id = "c", .blocks = {Block::page(0, "c1", {stroke("c")})}});
            client.hear();
            PVAPI::shareRemoveShareWindowOnServer("s1");
            QCOMPARE(boxes().size(), 1);
            if (isClosed)
                room.share.remove("c");
            else
                room.share.add({.type = Area::BANNER, .id = "c"});
            QTRY_COMPARE(boxes().size(), 0);
        }
    }

    void othersDraw() {
        Room room;
        const QString a = "a";
        room.share.add({.type = Area::WHITEBOARD, .id = a, .blocks = {Block::page(0, "a1")}});
        room.share.add({.type = Area::WHITEBOARD, .id = "b", .blocks = {Block::page(0, "b1")}});
        room.share.add({.type = Area::BANNER, .id = "c"});
        Client client(room);
        const QString added = client.area<WhiteBoardShareArea>(a)->layerIdPrefix() + "5A0C1D2E3F40";
        room.share.draw("a1", stroke("one"));
        room.share.draw("b1", stroke("two"));
        room.share.draw("b1", stroke("three"));
        client.hear();
        QCOMPARE(client.drawings(a), "a1*:one");
        QCOMPARE(client.drawings("b"), "b1*:two,three");

        // A shape that is sent again, or changed, replaces the old one and goes to the top.
        client.call("addShape", {"b1", room::values(stroke("two"))});
        client.call("changeShape", {"b1", room::values(stroke("three"))});
        QCOMPARE(client.drawings("b"), "b1*:two,three");
        client.call("removeShape", {"b1", "two"});
        client.call("clearLayer", {"a1"});
        QCOMPARE(client.drawings(a) + ' ' + client.drawings("b"), "a1*: b1*:three");

        // Both boards have a page "0". If a new layer's id begins as that of a board, the layer belongs
        // there, and else to the selected board. A layer that exists is found by its id alone.
        const auto layer = [](const QString &id) { return room::values(room::Layer{.id = id, .index = 1}); };
        client.call("addNewLayer", {"0", layer("a2")});
        room.share.select("b");
        client.call("addNewLayer", {"0", layer("b2")});
        client.call("changeActiveLayer", {"0", "b2"});
        client.call("changeActiveLayer", {"0", "a2"});
        QCOMPARE(client.drawings(a), "a1: a2*:");
        QCOMPARE(client.drawings("b"), "b1:three b2*:");
        client.call("addNewLayer", {"0", layer("b1")});
        client.call("removeLayer", {"0", "b2"});
        client.call("addNewLayer", {"0", layer(added)});
        QCOMPARE(client.drawings(a), "a1: a2*: " + added + ":");
        client.call("removeLayer", {"0", added});
        QCOMPARE(client.drawings("b"), "b1*:three");

        const std::vector<room::Block> page{Block::page(7, "b7", {stroke("four")})};
        client.call("addNewBlocks", {"b", room::values(page)});
        client.call("addNewBlocks", {"x", room::values(page)});
        QCOMPARE(client.drawings("b"), "b1*:three | b7*:four");
        QCOMPARE(room.complaints(), QStringList());

        const std::pair<const char *, QVariantList> missing[]{
            {"addNewBlocks", {"c", room::values(page)}},
            {"addNewLayer", {"9", layer("x")}},
            {"removeLayer", {"0", "x"}},
            {"changeActiveLayer", {"0", "x"}},
            {"addShape", {"x", room::values(stroke("x"))}},
            {"changeShape", {"b1", room::values(stroke("x"))}},
            {"removeShape", {"b1", "four"}},
            {"clearLayer", {"x"}},
        };
        for (const auto &[command, arguments] : missing) {
            client.call(command, arguments);
            QTRY_VERIFY2(room.complaints().value(room.complaints().size() - 1).contains(command), command);
        }
        QCOMPARE(client.drawings(a), "a1: a2*:");
        QCOMPARE(client.drawings("b"), "b1*:three | b7*:four");
    }

    // Two hosts change the same thing at the same moment. The one whom the server hears last wins, for both.
    void theLastOneWins() {
        Room room;
        room.share.add({.type = Area::WHITEBOARD, .id = "a", .blocks = {Block::page(0, "a1")}});
        Client client(room);
        client.call("addNewLayer", {"0", room::values(room::Layer{.id = "a2", .index = 1})});
        room.share.add(
            {.type = Area::WHITEBOARD, .id = "b", .blocks = {Block::page(0, "b1", {stroke("one")})}});
        client.hear();
        WhiteBoardExtended first, second;
        first.setShareArea(client.area<WhiteBoardShareArea>("a"));
        second.setShareArea(client.area<WhiteBoardShareArea>("b"));
        const QStringList commands{"changeActiveLayer", "addShape", "changeShape", "clearLayer"};
        for (const QString &command : commands)
            room.hold("share." + command);

        first.board.setActiveLayer(first.board.activeLayer());
        client.call("changeActiveLayer", {"0", "a2"});
        // The other board also has a page "0". What others choose there isn't lost.
        client.call("addNewLayer", {"0", room::values(room::Layer{.id = "b2", .index = 1})});
        client.call("changeActiveLayer", {"0", "b2"});
        QCOMPARE(client.drawings("b"), "b1:one b2*:");
        client.call("removeLayer", {"0", "b2"});
        const auto own = std::make_shared<whiteboard::ShapeModel>(first.board.toolsList[0], QPointF(1, 1));
        first.board.addShape(own, first.board.activeLayer());
        client.call("clearLayer", {"a1"});
        QCOMPARE(client.drawings("a"), "a1*:" + own->id + " a2:");
        const whiteboard::ShapePointer one = second.board.activeLayer()->shapesList.first();
        one->x = 500;
        second.board.changeShape(one);
        client.call("changeShape", {"b1", room::values(stroke("one"))});
        QCOMPARE(second.board.activeLayer()->shapesList.first()->x, 500.);
        second.board.clearLayer(second.board.activeLayer(), true);
        client.call("addShape", {"b1", room::values(stroke("two"))});
        QCOMPARE(client.drawings("b"), "b1*:");

        for (const QString &command : commands)
            room.release("share." + command);
        client.settle();
        client.call("addShape", {"b1", room::values(stroke("two"))});
        client.call("clearLayer", {"a1"});
        client.call("changeActiveLayer", {"0", "a2"});
        QCOMPARE(client.drawings("a") + ' ' + client.drawings("b"), "a1: a2*: b1*:two");
    }

    // The server sends a whole board while own changes are still on their way to it.
    void ownDrawingsStayOnABoardThatIsSentAgain() {
        Room room;
        room.share.add(
            {.type = Area::WHITEBOARD, .id = "a", .blocks = {Block::page(0, "a1", {stroke("old")})}});
        Client client(room);
        WhiteBoardExtended view;
        view.setShareArea(client.area<WhiteBoardShareArea>("a"));
        const QStringList commands{"addNewLayer", "changeActiveLayer", "addShape", "removeShape"};
        for (const QString &command : commands)
            room.hold("share." + command);
        view.board.setActiveShape(view.board.activeLayer()->shapesList.first());
        view.board.deleteActiveShape();
        view.board.createNewLayer();
        const auto own = std::make_shared<whiteboard::ShapeModel>(view.board.toolsList[0], QPointF(1, 1));
        view.board.addShape(own, view.board.activeLayer());
        const QString drawn = "a1: " + view.board.activeLayer()->id + "*:" + own->id;
        const auto sendAgain = [&] {
            client.call("updateShareAreas", {room::values(std::vector{*room.share.find("a")})});
        };
        sendAgain();
        QCOMPARE(client.drawings("a"), drawn);

        for (const QString &command : commands)
            room.release("share." + command);
        client.settle();
        sendAgain();
        QCOMPARE(client.drawings("a"), drawn);
        QCOMPARE(room.complaints(), QStringList());
    }

    void whatTheServerRefusesIsTakenBack() {
        Room room;
        room.share.add(
            {.type = Area::WHITEBOARD, .id = "a", .blocks = {Block::page(0, "a1", {stroke("one")})}});
        Client client(room);
        WhiteBoardExtended view;
        view.setShareArea(client.area<WhiteBoardShareArea>("a"));
        whiteboard::WhiteBoard &board = view.board;
        for (const char *command : {"addShape", "clearLayer"})
            room.fail(QString("share.") + command);
        board.addShape(std::make_shared<whiteboard::ShapeModel>(board.toolsList[0], QPointF(1, 1)),
                       board.activeLayer());
        QTRY_COMPARE(client.drawings("a"), "a1*:one");
        board.clearLayer(board.activeLayer(), true);
        QCOMPARE(client.drawings("a"), "a1*:");
        QTRY_COMPARE(client.drawings("a"), "a1*:one");
    }

    // Two participants draw at the same moment. What the server hears last lies on top, for both.
    void theLastShapeLiesOnTop() {
        Room room;
        room.share.add({.type = Area::WHITEBOARD,
                        .id = "a",
                        .blocks = {Block::page(0, "a1", {stroke("one"), stroke("two")})}});
        Client client(room);
        WhiteBoardExtended view;
        view.setShareArea(client.area<WhiteBoardShareArea>("a"));
        room.hold("share.changeShape");
        view.board.changeShape(view.board.activeLayer()->shapesList.first());
        client.call("addShape", {"a1", room::values(stroke("three"))});
        QCOMPARE(client.drawings("a"), "a1*:two,three,one");

        room.release("share.changeShape");
        client.settle();
        client.call("addShape", {"a1", room::values(stroke("four"))});
        QCOMPARE(client.drawings("a"), "a1*:two,three,one,four");
    }

    // The server can't tell the boards of two windows apart, and puts a new layer into the wrong one. The
    // client still shows it on the right one.
    void layersStayOnTheirBoard() {
        Room room;
        room.share.open();
        const auto add = [&](const QString &id, const QString &window) {
            room.share.add({.type = Area::WHITEBOARD,
                            .id = id,
                            .windowId = window,
                            .blocks = {Block::page(0, id + "1")}});
        };
        const QString b = Utils::newId();
        add("a", "s1");
        add(b, "s2");
        Client client(room);
        WhiteBoardExtended view;
        view.setShareArea(client.area<WhiteBoardShareArea>(b));
        view.board.createNewLayer();
        const QString layer = view.board.activeLayer()->id;
        QCOMPARE(layer.size(), b.size());
        client.settle();
        room.share.draw(layer, stroke("one"));
        client.hear();
        const auto held = [&](const QString &id) { return room.share.find(id)->blocks.at(0).layers.size(); };
        QCOMPARE(held("a") * 10 + held(b), 21u);
        const auto drawings = [&] { return client.drawings("a") + " | " + client.drawings(b); };
        const QString right = "a1*: | " + b + "1: " + layer + "*:one";
        QCOMPARE(drawings(), right);

        for (const QString &id : {QString("a"), b})
            client.call("updateShareAreas", {room::values(std::vector{*room.share.find(id)})});
        QCOMPARE(drawings(), right);
        client.participant.leave();
        client.enter();
        QCOMPARE(drawings(), right);
        QCOMPARE(room.complaints(), QStringList());
    }

    // A host shows another file in the same tab.
    void anotherFileHasNoOldDrawings() {
        Room room;
        const QString id = Utils::newId();
        const auto show = [&](const QString &file) {
            room.share.add(
                {.type = Area::DOCUMENT, .id = id, .resource = file, .blocks = {Block::page(0, file)}});
        };
        show("plan");
        Client client(room);
        WhiteBoardExtended view;
        view.setShareArea(client.area<WhiteBoardShareArea>(id));
        view.board.createNewLayer();
        client.settle();
        show("map");
        client.hear();
        QCOMPARE(client.drawings(id), "map*:");
    }

    // The server sends a drawing to all participants but the one who has drawn it.
    void ownDrawingsReachTheServer() {
        Room room;
        room.share.add({.type = Area::WHITEBOARD, .id = "a", .blocks = {Block::page(0, "a1")}});
        Client client(room);
        const auto area = client.area<WhiteBoardShareArea>("a");
        const BlockPointer block = area->whiteBoardBlocks.first();
        const whiteboard::LayerPointer layer = block->addNewLayer();
        PVAPI::shareAddNewLayerOnServer(block->id, layer);
        PVAPI::shareActiveLayerChangeOnServer(block->id, layer->id);
        const auto shape =
            std::make_shared<whiteboard::ShapeModel>(whiteboard::ToolModel("pen"), QPointF(3, 4));
        PVAPI::shareShapeAddOnServer(shape, layer->id);
        shape->x = 5;
        PVAPI::shareShapeParamChangedOnServer(shape, layer->id);
        client.settle();
        const Block &held = room.share.find("a")->blocks.at(0);
        QCOMPARE(held.activeLayerId, layer->id());
        QCOMPARE(held.layers.at(1).shapes.at(0).x, 5);
        PVAPI::shareRemoveShapeOnServer(layer->id, shape->id);
        PVAPI::shareClearLayerOnServer("a1");
        PVAPI::shareRemoveLayerOnServer(block->id, "a1");
        client.settle();
        QCOMPARE(held.layers.size(), 1u);
        QVERIFY(held.layers.at(0).shapes.empty());
        QCOMPARE(block->layersList.size(), 1);
        QCOMPARE(room.complaints(), QStringList());
    }

    // Before a layer is cleared or removed, the participant is asked. If they lose the right to draw, the
    // question goes away.
    void aBoardAsksBeforeAllIsGone() {
        Room room;
        room.share.add({.type = Area::DOCUMENT,
                        .id = "d",
                        .blocks = {Block::page(0, "one"), Block::page(1, "two", {stroke("s")})}});
        Client client(room);
        room.permissions.grant("guest1", "shareDrawing");
        client.hear();
        WhiteBoardExtended view;
        view.setShareArea(client.area<WhiteBoardShareArea>("d"));
        QCOMPARE(view.board.activeLayer()->id(), "one");
        room.share.turnTo("d", 1);
        client.hear();
        QCOMPARE(view.board.activeLayer()->id(), "two");

        const auto answer = [&](bool agrees) {
            AlertEX *box = client.participant.boxes().value(0);
            QVERIFY(box);
            test::tap(agrees ? box->okButton : box->cancelButton);
            client.settle();
        };
        view.board.setActiveTool(whiteboard::ToolsNames::CLEAR_TOOL);
        answer(false);
        QCOMPARE(client.drawings("d"), "one*: | two*:s");
        view.board.setActiveTool(whiteboard::ToolsNames::CLEAR_TOOL);
        answer(true);
        QCOMPARE(client.drawings("d"), "one*: | two*:");
        QVERIFY(room.share.find("d")->blocks.at(1).layers.at(0).shapes.empty());

        view.board.setActiveTool(whiteboard::ToolsNames::PEN);
        view.board.removeLayer(view.board.activeLayer());
        QCOMPARE(client.participant.boxes().size(), 1);
        room.permissions.grant("guest1", "shareDrawing", false);
        client.hear();
        QVERIFY(!view.board.activeTool());
        QTRY_COMPARE(client.participant.boxes().size(), 0);
        QCOMPARE(client.drawings("d"), "one*: | two*:");
    }

    // --- Videos

    void aVideoIsWhereTheRoomHasIt() {
        Room room;
        room.share.add({.type = Area::VIDEO, .id = "v", .position = 500});
        Client client(room);
        const auto video = client.area<VideoShareArea>("v");
        const auto offsetAfter = [&](const QVariant &answer) {
            room.answer("share.getVideoOffset", answer);
            PVAPI::shareGetVideoOffset("v");
            client.settle();
            return video->offsetTime();
        };
        QCOMPARE(video->offsetTime(), 500);
        // The client asks for the offset each time the video is opened. Only the last answer is added.
        QCOMPARE(offsetAfter(200), 700);
        QCOMPARE(offsetAfter(300), 800);
        QCOMPARE(offsetAfter(QVariant()), 800);
        QCOMPARE(offsetAfter("none"), 800);
        room.share.add({.type = Area::VIDEO, .id = "v", .isPlaying = true, .position = 500});
        client.hear();
        QCOMPARE(video->offsetTime(), 800);
        QVERIFY(video->isPlaying);
        client.call("finishVideo", {"v"});
        QVERIFY(video->finished && !video->isPlaying && video->offsetTime == 0);
        client.call("playVideo", {"v", 4.5});
        QVERIFY(!video->finished);
        client.call("seekVideo", {"v", 1200.7});
        QCOMPARE(offsetAfter(100), 1300);
        client.call("pauseVideo", {"v", std::numeric_limits<double>::quiet_NaN()});
        QVERIFY(video->offsetTime == 0 && !video->isPlaying);

        PVAPI::shareSeek("v", 2500);
        PVAPI::sharePlay("v");
        client.settle();
        QVERIFY(video->isPlaying && video->offsetTime == 2500);
        PVAPI::sharePause("v");
        client.settle();
        QVERIFY(!video->isPlaying && video->offsetTime >= 2500);

        std::shared_ptr<VideoMetadata> size;
        client.share.controller()->getVideoMetaData([&](const auto &metadata) { size = metadata; }, "v",
                                                    "videoIOs");
        client.settle();
        QVERIFY(size && size->duration == 60 && size->width == 640 && size->height == 360);
        QVERIFY(!video->netStream());
    }

    void aLinkedVideoKeepsItsPlace() {
        Room room;
        room.share.add({.type = Area::LINKED_VIDEO, .id = "v", .position = 5000});
        Client client(room);
        SteppedClock clock;
        const auto video = client.area<ExternalVideoShareArea>("v");
        const auto placeAfter = [&](double milliseconds) {
            clock.step(milliseconds);
            return video->place();
        };
        QCOMPARE(placeAfter(1000), 5000);
        client.call("playExternalVideo", {"v"});
        QCOMPARE(placeAfter(1000), 6000);
        // If a video that plays already is started again, this is announced, but the video goes on.
        const QSignalSpy changes(video.get(), &Record::fieldChanged);
        client.call("playExternalVideo", {"v"});
        QCOMPARE(changes.size(), 2);
        QCOMPARE(placeAfter(1000), 7000);
        client.call("pauseExternalVideo", {"v"});
        QCOMPARE(placeAfter(1000), 7000);
        client.call("seekExternalVideo", {"v", 5000});
        QCOMPARE(changes.size(), 5);
        QCOMPARE(placeAfter(1000), 5000);
        // When the server sends the area again, the video goes on from the position in it.
        room.share.add({.type = Area::LINKED_VIDEO, .id = "v", .isPlaying = true, .position = 30000});
        client.hear();
        QCOMPARE(placeAfter(500), 30500);

        PVAPI::shareSeekExternal("v", 1000);
        PVAPI::sharePauseExternal("v", 2000);
        client.settle();
        QVERIFY(!video->playing);
        QCOMPARE(room.share.find("v")->position, 2000);
    }

    // In a replay, the videos follow the time of the recording.
    void aReplayKeepsLinkedVideosInStep() {
        Room room;
        room.share.add({.type = Area::LINKED_VIDEO, .id = "playing", .isPlaying = true});
        room.share.add({.type = Area::LINKED_VIDEO, .id = "paused", .position = 500});
        Client client(room);
        client.call("seekExternalVideo", {"playing", 500, 100});
        record::RecordModel &replay = *client.participant.modules.record.model();
        replay.currentTime = 600;
        replay.isPlaying = true;
        Player playing, paused;
        client.area<ExternalVideoShareArea>("paused")->setPlayer(&paused);
        PVAPI::pauseAllExternalVideo();
        PVAPI::playAllExternalVideo(true);
        PVAPI::playAllExternalVideo();
        PVAPI::seekAllExternalVideo();
        QCOMPARE(paused.told, QStringList({"pause", "0.5", "0.5"}));
        // Commands that came before the player wait for it. It gets them in a fixed order.
        client.area<ExternalVideoShareArea>("playing")->setPlayer(&playing);
        QCOMPARE(playing.told, QStringList({"play", "1", "pause"}));
        client.call("pauseExternalVideo", {"playing", 300});
        QCOMPARE(client.area<ExternalVideoShareArea>("playing")->seekPosition(), 700);
    }

    // --- Desktops

    void showsADesktop() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna", .desktop = "on"});
        room.usersList.add({.id = "boris", .name = "Boris"});
        room.share.add({.type = Area::DESKTOP, .id = "d", .userId = "anna"});
        Client client(room);
        const auto desktop = client.area<DesktopShareArea>("d");
        QVERIFY(desktop->translating);
        room.usersList.remove("anna");
        room.usersList.add({.id = "anna", .name = "Anna"}); // Anna comes back, and doesn't share yet
        QTRY_VERIFY(!desktop->translating);
        room.usersList.change("anna", [](room::Person &person) { person.desktop = "on"; });
        QTRY_VERIFY(desktop->translating);
        QImage expected(40, 30, QImage::Format_RGB32);
        expected.fill(Qt::blue);
        const auto isShown = [&] { return desktop->picture.image() == expected; };

        // Parts can't be used before there is a whole picture. The client asks for one, but only once.
        const QByteArray red = png({10, 10}, Qt::red);
        room.share.changeDesktop("anna", {{{0, 0}, red}});
        room.share.changeDesktop("anna", {{{0, 0}, red}});
        room.share.changeDesktop("boris", {{{0, 0}, red}});
        QCOMPARE(client.asked(), QStringList("requestFullImage"));
        room.share.showDesktop("anna", expected.size(), png(expected.size(), Qt::blue));
        QTRY_VERIFY(isShown());
        QCOMPARE(desktop->imgWidth(), 40);

        // A part that reaches over the edge is cut off, and a part that isn't a picture is left out.
        QPainter painter(&expected);
        painter.fillRect(35, 25, 10, 10, Qt::red);
        painter.fillRect(0, 0, 10, 10, Qt::red);
        painter.end();
        room.share.changeDesktop("anna", {{{35, 25}, red}, {{5, 5}, "nothing"}, {{0, 0}, red}});
        QTRY_VERIFY(isShown());

        // A frame that ends too early is reported, but the parts before that are shown.
        painter.begin(&expected);
        painter.fillRect(20, 0, 10, 10, Qt::red);
        painter.end();
        QByteArray cut;
        QDataStream out(&cut, QDataStream::WriteOnly);
        out << 0 << 20 << 0 << red << 5 << 5 << std::numeric_limits<int>::max();
        client.call("setDesktopImageData", {"anna", cut});
        for (const QList<int> &head : {QList<int>{}, {-1, 40}, {-1, 0, 30}, {-1, 60000, 30}, {0, 5, 5, -1}}) {
            QByteArray frame;
            QDataStream numbers(&frame, QDataStream::WriteOnly);
            for (const int number : head)
                numbers << number;
            client.call("setDesktopImageData", {"anna", frame});
        }
        QTRY_COMPARE(room.complaints().size(), 6);
        QTRY_VERIFY(isShown());
        QCOMPARE(client.asked(), QStringList());

        // If a whole picture can't be read, the client asks for another one.
        room.share.showDesktop("anna", {40, 30}, "nothing");
        QTRY_VERIFY(!desktop->imageLoaded);
        room.share.changeDesktop("anna", {{{0, 0}, red}});
        QCOMPARE(client.asked(), QStringList("requestFullImage"));

        client.call("setMouse", {"anna", 3, 4});
        client.call("suspendDesktopTranslation", {"d", true});
        QVERIFY(desktop->mouseCoords == QPoint(3, 4) && desktop->isSuspend);
        // No desktop must appear under another participant's name, not even one that is still being decoded.
        room.share.showDesktop("anna", {2000, 2000}, png({2000, 2000}, Qt::green));
        client.call("setDesktopTranslationUser", {"d", "boris"});
        QCOMPARE(desktop->label(), "Boris - Desktop");
        QVERIFY(!desktop->translating && !desktop->isSuspend && desktop->picture.image().isNull());
        room.usersList.change("boris", [](room::Person &person) { person.desktop = "on"; });
        expected.fill(Qt::yellow);
        room.share.showDesktop("boris", expected.size(), png(expected.size(), Qt::yellow));
        QTRY_VERIFY(!desktop->picture.image().isNull());
        QVERIFY(isShown() && desktop->translating);

        PVAPI::shareReceiveOwnTranslationOnServer("d", true);
        client.settle();
        QVERIFY(desktop->isBackTranslation);
        QCOMPARE(client.asked(), QStringList({"setBackTranslation", "requestFullImage"}));
        PVAPI::shareDesktopSuspendOnServer("d", true);
        PVAPI::shareChangeDesktopUserOnServer("d", "anna");
        client.settle();
        QCOMPARE(desktop->label(), "Anna - Desktop");
    }
};

PALVANT_SUITE(ShareTest)
#include "ShareTest.moc"
