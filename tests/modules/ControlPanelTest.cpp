#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/connection/ConnectionEvent.h"
#include "core/connection/ConnectionService.h"
#include "core/modules/ModulesConfig.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/LogTargets.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "room/Room.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::controlpanel;
using room::ModuleWindow;

namespace {

// A client in a practice room, with only the control panel's module.
class Guest final : public QObject {
    Q_OBJECT

public:
    explicit Guest(PlayerType::Type kind = PlayerType::MOBILE) {
        PlayerType::setType(kind);
        connectToRoom();
    }
    ~Guest() override {
        PVAPI::clearData();
        if (rtmp::Connection *connection = PVAPI::getNetConnection())
            connection->close();
        PVAPI::setNetConnection(nullptr);
    }

    void connectToRoom() {
        const QVariantList values{"", "", "", "", true, "", "", "en", "web#4.6.12.181"};
        PVAPI::setNetConnection(
            ConnectionService::getInstance().openConnection(room.address(), room.roomName, values));
        QTRY_VERIFY(PVAPI::getNetConnection()->isConnected());
    }
    bool enter() {
        PVAPI::initModules({}, {{"webAddress", "http://a.example/"}, {"logo", "http://a.example/logo"}});
        return test::waitFor([this] { return model.initialized(); });
    }

    void call(const QString &command, const QVariantList &arguments) {
        room.call("controlPanel", command, arguments);
    }
    // Waits until the client has handled all calls that the server made before.
    bool settle() {
        const QString mark = QString::number(++m_marks);
        call("setRoomName", {mark});
        return test::waitFor([&] { return model.title == mark; });
    }

    QString windows() const {
        QStringList lines;
        for (const ViewSettingsPointer &view : *model.viewsSettingsList)
            lines.append(view->uid + (view->hidden ? "-" : "") + ":" + QString::number(view->widthPercent));
        return lines.join(' ');
    }
    QString layouts() const {
        QStringList names;
        for (const LayoutPointer &layout : model.layouts)
            names.append(layout->name);
        return names.join(' ');
    }

    room::Room room;
    ControlPanelModule panel;
    permissions::PermissionsModule permissions{panel.model()->currentDiscussion->permissionsModel};
    conference::ConferenceModule conference{panel.model()->currentDiscussion->conferenceModel};
    ModulesConfig config{{&panel}};
    ControlPanelModel &model = *panel.model();

private:
    int m_marks = 0;
};

std::vector<ModuleWindow> windows(const QStringList &uids, double width = 50) {
    std::vector<ModuleWindow> list;
    for (const QString &uid : uids)
        list.push_back({.name = "chatView", .uid = uid, .width = width});
    return list;
}

} // namespace

class ControlPanelTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void cleanup() { PlayerType::setType(PlayerType::MOBILE); }

    void everyKindOfClientAsksForItsOwn_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<QString>("commands");
        QTest::addColumn<qsizetype>("locales");
        QTest::newRow("mobile") << PlayerType::MOBILE << "getViewSettings" << qsizetype(2);
        QTest::newRow("web") << PlayerType::WEB
                             << "getViewSettings getUserLayouts getSettingsParameter getLogo" << qsizetype(2);
        QTest::newRow("replay") << PlayerType::ONLINE_REPLAY << "getViewSettings" << qsizetype(2);
        QTest::newRow("recorder") << PlayerType::SERVER_RECORD << "getViewSettings" << qsizetype(0);
    }
    void everyKindOfClientAsksForItsOwn() {
        QFETCH(PlayerType::Type, kind);
        Guest guest(kind);
        guest.room.answer("controlPanel.getSettingsParameter", "true");
        guest.room.answer("controlPanel.getLogo", "other logo");
        QVERIFY(guest.enter());
        QVERIFY(guest.settle());
        QTEST(guest.room.commands().join(' ').remove("controlPanel."), "commands");
        QCOMPARE(guest.windows(), "w1:30 w2:30 w3:30 w4:70");
        QTEST(guest.model.locales.size(), "locales");
        QTRY_COMPARE(guest.model.logo, PlayerType::isWeb() ? "other logo" : "http://a.example/logo");
        QCOMPARE(guest.model.asynchronization, PlayerType::isWeb());
        QCOMPARE(guest.layouts(), PlayerType::isWeb() ? "layoutStandard" : "");
    }

    void windowsFollowTheServer() {
        Guest guest;
        guest.room.answer("controlPanel.getViewSettings", room::values(windows({"a", "b", "c"})));
        QVERIFY(guest.enter());
        const ViewSettingsPointer held = guest.model.getModuleViewByUID("b");

        guest.call("setViewSettings", {room::values(windows({"d", "b"}, 20))});
        guest.call("createViews", {room::values(windows({"b", "e"}, 30))});
        QVERIFY(guest.settle());
        QCOMPARE(guest.windows(), "b:30 d:20 e:30");
        QCOMPARE(guest.model.getModuleViewByUID("b"), held);

        guest.call("removeViews", {QVariant(QVariantList{"nobody", "d"})});
        guest.call("updateViewSettings", {room::values(windows({"b"}, 99).front())});
        QVERIFY(guest.settle());
        QCOMPARE(guest.windows(), "b:99 e:30");

        // The end of the last window's record is missing.
        QVariantList faulty = room::values(windows({"f", "b"}, 40)).toList();
        faulty.resize(faulty.size() - 2);
        for (const QString command : {"setViewSettings", "createViews"})
            guest.call(command, {QVariant(faulty)});
        QVERIFY(guest.settle());
        QCOMPARE(guest.windows(), "b:99 e:30");
        QTRY_COMPARE(guest.room.complaints().size(), 2);

        // The windows stay until the next room sends its own ones.
        PVAPI::clearData();
        QCOMPARE(guest.windows(), "b:99 e:30");
        guest.room.answer("controlPanel.getViewSettings", room::values(windows({})));
        QVERIFY(guest.enter());
        QCOMPARE(guest.windows(), "");
    }

    void aRoomWithoutAnAnswerWaitsForTheWindows() {
        Guest guest;
        guest.room.answer("controlPanel.getViewSettings", "no list");
        PVAPI::initModules({}, {{"webAddress", ""}});
        QVERIFY(guest.settle());
        QVERIFY(!guest.model.initialized);
        guest.call("setViewSettings", {room::values(windows({}))});
        QTRY_VERIFY(guest.model.initialized);
    }

    void reportsWhatTheParticipantArranges_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<QString>("ownArrangement");
        QTest::addColumn<QString>("reported");
        QTest::newRow("together") << PlayerType::WEB << "false"
                                  << "poll chat";
        QTest::newRow("each for themselves") << PlayerType::WEB << "true"
                                             << "poll";
        QTest::newRow("on a phone") << PlayerType::MOBILE << "false"
                                    << "";
    }
    void reportsWhatTheParticipantArranges() {
        QFETCH(PlayerType::Type, kind);
        QFETCH(QString, ownArrangement);
        Guest guest(kind);
        const std::vector<ModuleWindow> both{{.name = "pollWindow", .uid = "poll"},
                                             {.name = "chatView", .uid = "chat"}};
        guest.room.answer("controlPanel.getViewSettings", room::values(both));
        guest.room.answer("controlPanel.getSettingsParameter", ownArrangement);
        QVERIFY(guest.enter());
        QVERIFY(guest.settle());
        QTRY_COMPARE(guest.model.asynchronization, ownArrangement == "true");
        guest.room.forget();
        for (const ViewSettingsPointer &view : ModelsFacade::getViewsSettingsList()) {
            PVAPI::changeViewSettingsOnServer(*view);
            PVAPI::changeDepthOnServer(view->uid);
        }
        PVAPI::logOnServer("{0} changes", {"All"});
        QCOMPARE(guest.room.waitFor("controlPanel.logOnServer").arguments, QVariantList{"All changes"});
        QStringList changed;
        QStringList raised;
        for (const room::Command &command : guest.room.journal()) {
            if (command.name == "controlPanel.updateViewSettings")
                changed.append(command.arguments.at(0).toList().value(2).toString());
            else if (command.name == "controlPanel.setActiveViewSettings")
                raised.append(command.arguments.at(0).toString());
        }
        QTEST(changed.join(' '), "reported");
        QTEST(raised.join(' '), "reported");
    }

    void anotherHostsChangeOutlastsLateAnswers() {
        Guest guest(PlayerType::WEB);
        guest.room.answer("controlPanel.getViewSettings", room::values(windows({"a"})));
        QVERIFY(guest.enter());
        guest.room.answer("controlPanel.updateViewSettings", true);
        guest.room.hold("controlPanel.updateViewSettings");
        const ViewSettingsPointer view = guest.model.viewsSettingsList->first();
        for (const double width : {60, 70}) {
            view->widthPercent.change(width);
            PVAPI::changeViewSettingsOnServer(*view);
            QVERIFY(guest.room.waitFor("controlPanel.updateViewSettings"));
        }
        for (const double told : {60, 70, 20}) {
            guest.call("updateViewSettings", {room::values(windows({"a"}, told).front())});
            QVERIFY(guest.settle());
            QCOMPARE(guest.windows(), "a:70");
        }
        guest.room.release("controlPanel.updateViewSettings");
        QTRY_COMPARE(guest.windows(), "a:20");
    }

    // Two hosts change a window each at the same moment. The server's order counts.
    void theWindowThatIsChangedLastLiesInFront() {
        Guest guest(PlayerType::WEB);
        guest.room.answer("controlPanel.getViewSettings", room::values(windows({"own", "other"})));
        QVERIFY(guest.enter());
        QStringList order;
        connect(ControlPanelModule::getInstance().controller(), &ControlPanelController::depthChanged, this,
                [&](const QString &uid) {
                    order.removeOne(uid);
                    order.append(uid);
                });
        const auto tell = [&](const QString &uid) {
            guest.call("updateViewSettings", {room::values(windows({uid}, 20).front())});
            return guest.settle() ? order.join(' ') : QString();
        };
        guest.room.answer("controlPanel.updateViewSettings", true);
        guest.room.hold("controlPanel.updateViewSettings");
        PVAPI::changeViewSettingsOnServer(*guest.model.viewsSettingsList->first());
        QVERIFY(guest.room.waitFor("controlPanel.updateViewSettings"));
        QCOMPARE(tell("other"), "other own"); // the server will tell the own change later
        QCOMPARE(tell("own"), "other own");
        QCOMPARE(tell("other"), "own other");
        guest.room.release("controlPanel.updateViewSettings");
        QVERIFY(guest.settle());
        QCOMPARE(tell("own"), "other own");
    }

    void oneArrangementForEverybody() {
        Guest guest;
        QVERIFY(guest.enter());
        guest.room.forget();
        PVAPI::setParam("asynchronization", "true");
        QVERIFY(!guest.model.asynchronization);
        QTRY_VERIFY(guest.model.asynchronization);
        PVAPI::setParam("asynchronization", "false");
        QTRY_VERIFY(!guest.model.asynchronization);
        const room::Command sent = guest.room.waitFor("controlPanel.setViewSettings");
        QCOMPARE(sent.arguments.value(0).toList().size(), 1 + 4 * 10);
        QCOMPARE(guest.room.commands().size(), 3);
        QCOMPARE(guest.room.complaints(), QStringList());
    }

    void layoutsFollowTheServersAnswers() {
        Guest guest(PlayerType::WEB);
        QVERIFY(guest.enter());
        QTRY_COMPARE(guest.layouts(), "layoutStandard");
        PVAPI::saveNewLayout("one");
        QCOMPARE(guest.layouts(), "layoutStandard");
        QTRY_COMPARE(guest.layouts(), "layoutStandard one");
        const LayoutPointer one = guest.model.layouts.at(1);
        QCOMPARE(one->viewSettings()->size(), 4);
        QVERIFY(one->viewSettings()->first() != guest.model.viewsSettingsList->first());

        // A layout of the system stands between the participant's own.
        guest.model.layouts.move(0, 1);
        PVAPI::saveNewLayout("two");
        QTRY_COMPARE(guest.layouts(), "one layoutStandard two");
        const LayoutPointer two = guest.model.layouts.at(2);
        QCOMPARE(ModelsFacade::getLayoutPosition(two->id), std::pair(1, 2));
        QCOMPARE(ModelsFacade::getLayoutPosition("l1"), std::pair(-1, 2));
        PVAPI::moveLayoutUp(*one);
        PVAPI::moveLayoutDown(*two);
        PVAPI::moveLayoutUp(*guest.model.getLayoutById("l1"));
        PVAPI::moveLayoutUp(*two);
        QTRY_COMPARE(guest.layouts(), "two layoutStandard one");
        QCOMPARE(guest.room.commands().count("controlPanel.swapLayouts"), 1);

        const LayoutPointer renamed = two->clone();
        renamed->name = "second";
        PVAPI::updateLayout(renamed);
        QCOMPARE(two->name, "two");
        QTRY_COMPARE(guest.layouts(), "second layoutStandard one");
        PVAPI::deleteLayout(*one);
        QTRY_COMPARE(guest.layouts(), "second layoutStandard");
        PVAPI::chooseLayout(*two);
        QCOMPARE(guest.room.waitFor("controlPanel.chooseLayout").arguments, QVariantList{two->id()});
        QCOMPARE(guest.room.complaints(), QStringList());

        guest.room.fail("controlPanel.removeLayout");
        guest.room.answer("controlPanel.saveNewLayout", QVariant());
        PVAPI::deleteLayout(*two);
        PVAPI::saveNewLayout("three");
        QVERIFY(guest.room.waitFor("controlPanel.saveNewLayout"));
        QVERIFY(guest.settle());
        QCOMPARE(guest.layouts(), "second layoutStandard");
    }

    void tellsOfTheRoom() {
        Guest guest;
        QVERIFY(guest.enter());
        QStringList rooms;
        const auto ask = [&] {
            PVAPI::getRoomInfo([&](const auto &data) { rooms.append(data ? data->name() : "none"); });
            return test::waitFor([&, count = rooms.size()] { return rooms.size() > count; });
        };
        QVERIFY(ask());
        guest.room.answer("controlPanel.getRoomInfo", "no list");
        QVERIFY(ask());
        guest.room.fail("controlPanel.getRoomInfo");
        QVERIFY(ask());
        QCOMPARE(rooms, QStringList({"Practice", "none", "none"}));

        const LogPanelTarget log;
        const QStringList secrets{"http://a.example/guest", "blue-42", "428-711"};
        guest.room.answer("controlPanel.getRoomInfo",
                          QVariantList{"", "", "Practice", secrets[0], secrets[1], secrets[2]});
        QVERIFY(ask());
        QVERIFY(log.getLogString().contains("getRoomInfo returned 6 values"));
        for (const QString &secret : secrets)
            QVERIFY2(!log.getLogString().contains(secret), qPrintable(log.getLogString()));
    }

    void theMeetingEnds() {
        Guest guest;
        StaticDispatcher::instance().subscribe(ConnectionEvent::CLOSED, this, &ControlPanelTest::closed);
        QVERIFY(guest.enter());
        const auto isOver = [&](const QString &key) {
            return test::waitFor([&] { return m_ends == 1 && guest.room.clients().empty(); }) &&
                   !PVAPI::getNetConnection() && guest.model.disconnectMessage == key;
        };
        guest.room.controlPanel.finish("webinarFinishedByTutor");
        QVERIFY(isOver("webinarFinishedByTutor"));
        QVERIFY(!PVAPI::controlPanelSetFinishMessage("connectionTerminated"));
        QCOMPARE(guest.model.disconnectMessage, "connectionTerminated");

        m_ends = 0;
        guest.model.asynchronization = true;
        guest.connectToRoom();
        QVERIFY(guest.enter());
        QCOMPARE(guest.model.disconnectMessage, "connectionClose");
        QVERIFY(!guest.model.asynchronization); // the value of the last room is gone
        QVERIFY(PVAPI::controlPanelSetFinishMessage("connectionTerminated"));
        QVERIFY(isOver("connectionTerminated"));

        m_ends = 0;
        guest.connectToRoom();
        QVERIFY(guest.enter());
        PVAPI::controlPanelLeaveConference();
        QVERIFY(guest.room.waitFor("controlPanel.leaveConference"));
        QTRY_COMPARE(m_ends, 1);
    }

    void aRecordedMeetingEndsWithoutClosingAnything() {
        Guest guest(PlayerType::ONLINE_REPLAY);
        QVERIFY(guest.enter());
        guest.room.controlPanel.finish("webinarFinishedByTutor");
        QTRY_COMPARE(guest.model.disconnectMessage, "webinarFinishedByTutor");
        QVERIFY(PVAPI::getNetConnection()->isConnected());
    }

private:
    void closed() { ++m_ends; }

    int m_ends = 0;
};

PALVANT_SUITE(ControlPanelTest)
#include "ControlPanelTest.moc"
