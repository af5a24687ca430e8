#include "core/PlayerType.h"
#include "core/connection/ConnectionEvent.h"
#include "lib/clock/Clock.h"
#include "modules/Participant.h"
#include "modules/authorization/AuthorizationFacade.h"
#include "modules/authorization/events/AuthorizationSettingsEvent.h"
#include "modules/authorization/events/LoginEvent.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/RichText.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::authorization;
using room::Door;
using room::Room;
using test::Participant;

class AuthorizationTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void cleanup() { PlayerType::setType(PlayerType::MOBILE); }

    void readsWhereTheRoomIs_data() {
        QTest::addColumn<QString>("connections");
        QTest::addColumn<QStringList>("addresses");
        const QString server = "rtmp://a.example:1935/app/?k=1";
        QTest::newRow("one") << "" << QStringList{server};
        QTest::newRow("others") << "rtmpt:80,RTMPS:443"
                                << QStringList{server, "rtmpt://a.example:80/app/?k=1",
                                               "rtmps://a.example:443/app/?k=1"};
        QTest::newRow("incomplete") << "rtmpt,"
                                    << QStringList{server, "rtmpt://a.example/app/?k=1",
                                                   "a.example/app/?k=1"};
    }
    void readsWhereTheRoomIs() {
        QFETCH(QString, connections);
        AuthorizationModel model;
        model.setParams({{"serverAddress", "rtmp://a.example:1935/app/?k=1"}, {"connections", connections}});
        QTEST(model.connectionsArray(), "addresses");
        QCOMPARE(model.context(), "app/");
        QVERIFY_EXCEPTION_THROWN(model.setParams({{"roomName", "r"}}), Error);
    }

    void signsIn_data() {
        QTest::addColumn<QVariantMap>("parameters");
        QTest::addColumn<QVariantList>("values");
        QTest::addColumn<QStringList>("notices");
        const QStringList notices{"SignInClosed", "Room"};
        QTest::newRow("known to the portal")
            << QVariantMap{{"userId", "7"}, {"sessionId", "s"}, {"reqPass", "true"}}
            << QVariantList{"7", "s", "", "", false, ""} << notices;
        QTest::newRow("guest") << QVariantMap() << QVariantList{"", "", "", "", true, ""} << notices;
        QTest::newRow("without a session")
            << QVariantMap{{"userId", "7"}} << QVariantList{"7", "", "", "", true, ""} << notices;
        QTest::newRow("with the event password")
            << QVariantMap{{"reqPass", "true"}} << QVariantList{"", "", "", "", true, "sesame"}
            << QStringList{"SignInOpened"} + notices;
    }
    void signsIn() {
        QFETCH(QVariantMap, parameters);
        Room room;
        Participant participant(room);
        // Does what a view does that asks for the password, when a finger taps its button twice.
        connect(participant.modules.authorization.controller(), &AuthorizationController::signInOpened, this,
                &AuthorizationTest::typePassword);
        participant.enter(parameters);
        const room::Client *client = room.waitForClient();
        QVERIFY(client);
        const QVariantList values = client->signIn();
        QTEST(values.mid(0, 6), "values");
        QVERIFY(values[6].toString().contains("App Version: 4.6.12.181"));
        QCOMPARE(values.mid(7), QVariantList({"en", "web#4.6.12.181"}));

        QTRY_VERIFY(participant.notices.contains("Room"));
        QTEST(participant.notices, "notices");
        QCOMPARE(room.commands(),
                 QStringList({"authorization.getSettingsParameter", "authorization.getSettingsParameter",
                              "personalData.getUserId", "personalData.showProfile"}));
        QCOMPARE(room.arrivals().size(), 2u); // the probe, and one sign-in
        QCOMPARE(room.complaints(), QStringList());
        QVERIFY(participant.boxes().isEmpty());
        QCOMPARE(ModelsFacade::getConnectionInfo().room, room.roomName);
    }

    void tellsOfARefusalOnce_data() {
        QTest::addColumn<QString>("code");
        QTest::addColumn<QVariantList>("arguments");
        QTest::addColumn<QString>("title");
        QTest::addColumn<QString>("message");
        const QString closed = "Access to the event is closed";
        QTest::newRow("plain") << "webinar_wrong_password" << QVariantList() << "Access denied"
                               << "The event password you entered is not valid";
        QTest::newRow("without title") << "userLocked" << QVariantList() << ""
                                       << "The access to the webinar is blocked for your account";
        QTest::newRow("with values") << "wrong_dates" << QVariantList{"Monday", "{0}"} << closed
                                     << "The event you are trying to sign in to has the following time frame "
                                        "(Moscow time):\n\nStart: Monday\nEnd: {0}";
        QTest::newRow("without values")
            << "wrong_dates" << QVariantList() << closed
            << "The event you are trying to sign in to has the following time frame "
               "(Moscow time):\n\nStart: {0}\nEnd: {1}";
        QTest::newRow("markup")
            << "custom"
            << QVariantList{"1 < 2 &amp; 3<BR/>four<br>\nsix <a href=\"http://a.example/\">"
                            "here</a><img src=\"http://a.example/x.png\"><<b>b>"}
            << closed << "1 < 2 & 3\nfour\n\nsix here<b>";
        QTest::newRow("unknown") << "somethingNew" << QVariantList() << closed
                                 << "The server did not let you in. Please ask the meeting organizers why.";
    }
    void tellsOfARefusalOnce() {
        QFETCH(QString, code);
        QFETCH(QVariantList, arguments);
        Room room;
        room.refusal = {.code = code, .arguments = arguments, .toLogin = false};
        Participant participant(room);
        participant.enter();
        QTRY_COMPARE(participant.boxes().size(), 1);
        AlertEX *box = participant.boxes().first();
        QTEST(box->title(), "title");
        QTEST(box->messageDisplay->toPlainText(), "message");
        QVERIFY(PVAPI::authorizationWasError());

        // The connection ends after the refusal. This must not open another box.
        QTRY_VERIFY(!PVAPI::getNetConnection());
        QCOMPARE(participant.boxes().size(), 1);
        QCOMPARE(participant.notices, QStringList());
        test::tap(box->okButton);
        QCOMPARE(participant.notices, QStringList{"BackToStart"});

        room.refusal.reset();
        participant.leave();
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        QVERIFY(!PVAPI::authorizationWasError());
    }

    void tellsOnceThatNobodyAnswers_data() {
        QTest::addColumn<Door>("probes");
        QTest::addColumn<Door>("signIns");
        QTest::newRow("no address") << Door::HangUp << Door::Open;
        QTest::newRow("rejected") << Door::Open << Door::Closed;
        QTest::newRow("hangs up") << Door::Open << Door::HangUp;
        QTest::newRow("garbage") << Door::Open << Door::Garbage;
    }
    void tellsOnceThatNobodyAnswers() {
        QFETCH(Door, probes);
        QFETCH(Door, signIns);
        Room room;
        room.probes = probes;
        room.signIns = signIns;
        Participant participant(room);
        participant.enter();
        QTRY_COMPARE(participant.boxes().size(), 1);
        QCOMPARE(participant.boxes().first()->title(), "Server not available");
        QTRY_VERIFY(!PVAPI::getNetConnection());
        QCOMPARE(participant.boxes().size(), 1);
        test::tap(participant.boxes().first()->okButton);
        QCOMPARE(participant.notices, QStringList{"BackToStart"});
    }

    void aRoomThatWasLeftIsNotEntered_data() {
        QTest::addColumn<Door>("probes");
        QTest::newRow("while an address is sought") << Door::Silent;
        QTest::newRow("while signing in") << Door::Open;
    }
    void aRoomThatWasLeftIsNotEntered() {
        QFETCH(Door, probes);
        Room room;
        room.probes = probes;
        room.signIns = Door::Silent;
        Participant participant(room);
        participant.enter();
        QVERIFY(room.waitUntil([&] { return room.arrivals().size() == (probes == Door::Silent ? 1 : 2); }));
        {
            SteppedClock time;
            participant.leave();
            time.step(100'000);
        }
        room.probes = room.signIns = Door::Open;
        participant.enter();
        QTRY_COMPARE(participant.notices, QStringList({"SignInClosed", "Room"}));
        QVERIFY(participant.boxes().isEmpty());
        QCOMPARE(room.clients().size(), 1u);
    }

    void knowsTheConnectionOfTheRoom() {
        Room room;
        Participant participant(room);
        StaticDispatcher::instance().subscribe(ConnectionEvent::CLOSED, this, &AuthorizationTest::noteEnd);
        const auto enter = [&] {
            participant.leave();
            participant.enter();
            return test::waitFor([&] { return participant.notices.contains("Room"); });
        };
        QVERIFY(enter());
        PVAPI::getNetConnection()->close();
        PVAPI::setNetConnection(nullptr);
        QTRY_COMPARE(m_ends, QList{true});
        QVERIFY(enter());
        room.hangUp();
        QTRY_COMPARE(m_ends, QList({true, true}));
        QVERIFY(enter());
        participant.leave();
        QTRY_COMPARE(m_ends, QList({true, true, false}));
    }

    void everyKindOfClientHasItsWay_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<QVariantList>("values");
        QTest::addColumn<QString>("ownId");
        QTest::newRow("web") << PlayerType::WEB << QVariantList{"7", "s", "", "", false, ""} << "7";
        QTest::newRow("online replay") << PlayerType::ONLINE_REPLAY << QVariantList{"7", "s"} << "replay";
        QTest::newRow("offline replay") << PlayerType::OFFLINE_REPLAY << QVariantList() << "replay";
        QTest::newRow("recorder") << PlayerType::SERVER_RECORD << QVariantList() << "record";
    }
    void everyKindOfClientHasItsWay() {
        QFETCH(PlayerType::Type, kind);
        QFETCH(QVariantList, values);
        PlayerType::setType(kind);
        Room room;
        Participant participant(room);
        participant.enter({{"userId", "7"}, {"sessionId", "s"}});
        QTRY_VERIFY(participant.notices.contains("Room"));
        QTEST(ModelsFacade::getOwnUserId(), "ownId");
        QCOMPARE(room.arrivals().size(), values.isEmpty() ? 0u : 2u);
        if (!values.isEmpty())
            QCOMPARE(room.clients().front()->signIn().mid(0, 6), values);
        if (!PlayerType::isReplay())
            return;
        // The recording is rewound.
        participant.notices.clear();
        PVAPI::clearData();
        PVAPI::reloadModules();
        QCOMPARE(participant.notices.last(), "Room");
        QCOMPARE(room.arrivals().size(), values.isEmpty() ? 0u : 2u);
    }

    void hostsDecideWhoSignsIn() {
        Room room;
        Participant participant(room);
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        const AuthorizationModel &model = *participant.modules.authorization.model();
        AuthorizationSettingsEvent(AuthorizationModel::BLOCK_GUESTS, "true").dispatch();
        QVERIFY(!model.blockGuests);
        QTRY_VERIFY(model.blockGuests && !model.blockUsers);
        room.call("authorization", "changeSettingsParameter", {"somethingElse", "false"});
        room.call("authorization", "changeSettingsParameter", {"blockUsers", "true"});
        QTRY_VERIFY(model.blockGuests && model.blockUsers);

        // A participant who comes later gets the settings from the server.
        room.answer("authorization.getSettingsParameter", "false");
        participant.leave();
        participant.enter({{"userId", "7"}, {"sessionId", "s"}});
        QTRY_VERIFY(!model.blockGuests && !model.blockUsers);
    }

private:
    void typePassword() {
        LoginEvent(true, "sesame").dispatch();
        LoginEvent(true, "sesame").dispatch();
    }
    void noteEnd(const ConnectionEvent &event) { m_ends.append(ModelsFacade::isOfThisRoom(event)); }

    QList<bool> m_ends;
};

PALVANT_SUITE(AuthorizationTest)
#include "AuthorizationTest.moc"
