#include "Program.h"
#include "core/PlayerType.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/popups/AlertEX.h"
#include "modules/record/RecordModule.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/phone/Navigator.h"
#include "room/Room.h"
#include "support/Suite.h"

using namespace palvant;
using room::Door;

class MobileManagerTest : public QObject {
    Q_OBJECT

private slots:
    // A link, and the path and code that the portal then gets. "PORTAL" stands for the portal's host and
    // port.
    void aLinkBecomesARequest_data() {
        QTest::addColumn<QString>("link");
        QTest::addColumn<QString>("path");
        QTest::addColumn<QString>("code");
        QTest::newRow("plain") << "zelpv://PORTAL/m/zelpv/123"
                               << "/m"
                               << "123";
        QTest::newRow("Android") << "intent://PORTAL/m/zelpv/123#Intent;scheme=zelpv;package=x;end"
                                 << "/m"
                                 << "123";
        QTest::newRow("query") << "zelpv://PORTAL/m/zelpv/123?x=1"
                               << "/m?x=1"
                               << "123";
        QTest::newRow("other scheme") << "http://PORTAL/deep/m/zelpv/123"
                                      << "/deep/m"
                                      << "123";
        QTest::newRow("plus") << "zelpv://PORTAL/m/zelpv/a+b&c=d"
                              << "/m"
                              << "a+b&c=d";
        QTest::newRow("blanks") << "zelpv://PORTAL/m/zelpv/ my room "
                                << "/m"
                                << "my room";
        QTest::newRow("escapes") << "zelpv://PORTAL/m/zelpv/my%20room%2B"
                                 << "/m"
                                 << "my%20room%2B";
        QTest::newRow("letters") << "zelpv://PORTAL/m/zelpv/Комната-é"
                                 << "/m"
                                 << "Комната-é";
        QTest::newRow("further marker") << "zelpv://PORTAL/m/zelpv/123/zelpv/456"
                                        << "/m"
                                        << "123";
        // These links have no code, so the participant types it.
        QTest::newRow("marker first") << "zelpv://PORTAL/zelpv/123"
                                      << "/zelpv/123"
                                      << "typed + Ж";
        QTest::newRow("no marker") << "zelpv://PORTAL/m"
                                   << "/m"
                                   << "4 5";
    }
    void aLinkBecomesARequest() {
        QFETCH(QString, link);
        QFETCH(QString, path);
        QFETCH(QString, code);
        const room::Portal portal;
        test::Program program;
        program.start(link.replace("PORTAL", QUrl(portal.address()).authority()));
        if (program.manager().settings.userCode->isEmpty()) {
            QVERIFY(program.user.enter("Meeting code", ' ' + code + ' '));
            QVERIFY(program.user.press("Join"));
        }
        QTRY_COMPARE(portal.requests().size(), 1u);
        const room::Portal::Request &request = portal.requests().front();
        QCOMPARE(request.method, "POST");
        QCOMPARE(request.path, path);
        QCOMPARE(request.form,
                 (QMap<QString, QString>{{"doaction", "GetMobileInitialData"}, {"code", code}}));
    }

    void nothingLateOpensARoom_data() {
        QTest::addColumn<QString>("waitsFor");
        for (const char *what : {"portal", "permission", "probe", "connection", "module"})
            QTest::newRow(what) << what;
    }
    void nothingLateOpensARoom() {
        QFETCH(QString, waitsFor);
        room::Room room;
        test::Program program;
        test::User &user = program.user;
        if (waitsFor == "portal")
            room.portal.hold();
        if (waitsFor == "permission") {
            program.phone.permissions[Device::Access::Camera] = Permission::Denied;
            program.phone.answersAtOnce = false;
        }
        room.probes = waitsFor == "probe" ? Door::Silent : Door::Open;
        room.signIns = waitsFor == "connection" ? Door::Silent : Door::Open;
        if (waitsFor == "module")
            room.hold("personalData.getUserId");
        program.start(room.link());
        QVERIFY(room.waitUntil([&] {
            return waitsFor == "portal"       ? room.portal.requests().size() == 1
                   : waitsFor == "permission" ? program.phone.isAsking()
                   : waitsFor == "probe"      ? room.arrivals().size() == 1
                   : waitsFor == "connection" ? room.arrivals().size() == 2
                                              : room.commands().contains("personalData.getUserId");
        }));

        test::type(&program.window(), Qt::Key_Back);
        QVERIFY(user.press("Leave the meeting"));
        QVERIFY(user.find("Join"));
        room.probes = room.signIns = Door::Open;
        room.portal.release();
        room.release("personalData.getUserId");
        program.phone.answersAtOnce = true;
        program.phone.answer();
        QTRY_VERIFY(room.clients().empty());
        room.forget();
        const std::size_t before = room.arrivals().size();

        QVERIFY(user.press("Join"));
        QTRY_VERIFY(user.sees("Participants"));
        QCOMPARE(program.manager().navigator()->views().size(), 2);
        QCOMPARE(room.arrivals().size(), before + 2);
        QCOMPARE(room.commands().count("personalData.getUserId"), 1);
        QCOMPARE(room.complaints(), QStringList());
    }

    void aRoomThatCantBeReachedIsToldOnce_data() {
        QTest::addColumn<Door>("probes");
        QTest::addColumn<Door>("signIns");
        QTest::newRow("nobody answers") << Door::Closed << Door::Open;
        QTest::newRow("rejected") << Door::Open << Door::Closed;
        QTest::newRow("hung up") << Door::Open << Door::HangUp;
        QTest::newRow("no meeting server") << Door::Open << Door::Garbage;
    }
    void aRoomThatCantBeReachedIsToldOnce() {
        QFETCH(Door, probes);
        QFETCH(Door, signIns);
        room::Room room;
        room.probes = probes;
        room.signIns = signIns;
        test::Program program;
        program.start(room.link());
        QTRY_VERIFY(program.user.sees("Server not available"));
        QVERIFY(program.user.press("OK"));
        QTRY_VERIFY(program.user.find("Join"));
        QCOMPARE(room.portal.requests().size(), 1u);
    }

    // Each end of a meeting is told with its own reason, and not with that of the end before.
    void theNextEndHasItsOwnReason() {
        room::Room room;
        test::Program program;
        test::User &user = program.user;
        room.refusal = {"webinar_full"};
        program.start(room.link());
        QVERIFY(user.press("OK"));
        room.refusal.reset();
        QVERIFY(user.press("Join"));
        QTRY_VERIFY(user.sees("Participants"));
        test::type(&program.window(), Qt::Key_Back);
        QVERIFY(user.press("Leave the meeting"));
        QVERIFY(user.press("Join"));
        QTRY_VERIFY(user.sees("Participants"));
        room.hangUp();
        QTRY_VERIFY(user.sees("Connection lost"));
    }

    void whatIsOverIsNotJoinedAgain() {
        room::Room room;
        test::Program program;
        test::User &user = program.user;
        program.start(room.link());
        QTRY_VERIFY(user.sees("Participants"));
        room.controlPanel.finish("webinarFinishedByTutor");
        QTRY_VERIFY(user.sees("The meeting is over"));
        QVERIFY(user.press("Close"));
        QTRY_VERIFY(user.find("Join"));
        QCOMPARE(room.portal.requests().size(), 1u);
    }

    // If the connection is lost while the participant writes a message, the text is there again when they
    // come back. It is gone if they enter another room, or if they have left this one themselves.
    void aLostLineTakesNoTextAlong() {
        room::Room room, other;
        test::Program program;
        test::User &user = program.user;
        const auto text = [&] {
            const auto *line = program.window().findChild<TextAreaExtended *>();
            return line ? line->toPlainText() : "?";
        };
        program.start(room.link());
        QVERIFY(user.press("Chat"));
        QTRY_COMPARE(text(), "");
        program.window().findChild<TextAreaExtended *>()->insertPlainText("half");
        room.hangUp();
        QVERIFY(user.press("Connect again"));
        QVERIFY(user.press("Chat"));
        QTRY_COMPARE(text(), "half");
        test::type(&program.window(), Qt::Key_Back);
        QVERIFY(user.press("Leave the meeting"));
        QVERIFY(user.press("Join"));
        QVERIFY(user.press("Chat"));
        QTRY_COMPARE(text(), "");
        program.window().findChild<TextAreaExtended *>()->insertPlainText("half");
        program.shell->invoke({other.link()});
        QVERIFY(user.press("Chat"));
        QTRY_COMPARE(text(), "");
    }

    // Otherwise a link on any web page could send the code of the last room to a stranger.
    void aStoredCodeGoesToItsOwnPortalOnly() {
        room::Room room, stranger;
        test::Program program;
        test::User &user = program.user;
        program.start(room.link());
        QTRY_VERIFY(user.sees("Participants"));

        const QString link = stranger.link().section("/zelpv", 0, 0);
        for (int i = 0; i < 2; ++i) {
            program.shell->invoke({link});
            QVERIFY(user.press("Join"));
            QVERIFY(user.press("OK")); // it asks for a code
        }
        program.manager().reconnect(true);
        QVERIFY(user.press("Join"));
        QVERIFY(user.press("OK"));
        QCOMPARE(stranger.portal.requests().size(), 0u);
        QVERIFY(user.enter("Meeting code", stranger.portal.code));
        QVERIFY(user.press("Join"));
        QTRY_VERIFY(user.sees("Participants"));
        // The address is the same as before, so the stored code belongs to this portal.
        program.shell->invoke({link});
        QTRY_COMPARE(stranger.portal.requests().size(), 2u);
    }

    void anArgumentThatLeadsNowhereChangesNothing() {
        room::Room room;
        test::Program program;
        program.start(room.link());
        QTRY_VERIFY(program.user.sees("Participants"));
        const QString address = program.manager().settings.serverAddress;
        for (const char *argument : {"--help", "/home/ann/minutes.pdf", "zelpv:///m/zelpv/123", ""})
            program.shell->invoke({argument});
        QVERIFY(program.user.sees("Participants"));
        QCOMPARE(program.manager().settings.serverAddress(), address);
        QCOMPARE(program.manager().settings.userCode(), room.portal.code);
    }

    void aSlowStartIsTold() {
        room::Room room;
        room.personalData.wantsProfile = true;
        room.hold("usersList.getUsersList");
        test::Program program;
        test::User &user = program.user;
        program.start(room.link());
        const QString question = "The meeting is slow to open";
        // The participant takes as long as they like.
        QVERIFY(user.enter("Name", "Ada"));
        program.clock.step(60'000);
        QVERIFY(!user.sees(question));
        QVERIFY(user.press("Save"));
        QVERIFY(room.waitFor("usersList.getUsersList"));
        program.clock.step(19'000);
        QVERIFY(!user.sees(question));
        program.clock.step(2000);
        QVERIFY(user.sees(question));
        QVERIFY(user.press("Wait longer"));
        program.clock.step(10'000);
        QVERIFY(!user.sees(question));
        program.clock.step(11'000);
        QVERIFY(user.sees(question));
        room.release("usersList.getUsersList");
        QTRY_VERIFY(user.sees("Participants"));
        QTRY_VERIFY(!user.sees(question));

        room.hold("usersList.getUsersList");
        room.personalData.wantsProfile = false;
        program.manager().reconnect(true);
        QVERIFY(room.waitFor("usersList.getUsersList"));
        program.clock.step(21'000);
        QVERIFY(user.press("Back"));
        QVERIFY(user.find("Join"));
        program.clock.step(60'000);
        QVERIFY(!user.sees(question));
    }

    void aSilentServerIsTold_data() {
        QTest::addColumn<Door>("probes");
        QTest::addColumn<Door>("signIns");
        QTest::newRow("no address answers") << Door::Silent << Door::Open;
        QTest::newRow("sign-in unanswered") << Door::Open << Door::Silent;
    }
    void aSilentServerIsTold() {
        QFETCH(Door, probes);
        QFETCH(Door, signIns);
        room::Room room;
        room.probes = probes;
        room.signIns = signIns;
        room.authorization.setPassword("abc");
        test::Program program;
        test::User &user = program.user;
        program.start(room.link());
        const QString question = "The meeting is slow to open";
        if (probes == Door::Open) {
            // The participant takes as long as they like.
            QVERIFY(user.enter("Meeting password", "abc"));
            program.clock.step(60'000);
            QVERIFY(!user.sees(question));
            QVERIFY(user.press("Sign in"));
        }
        QVERIFY(room.waitUntil([&] { return room.arrivals().size() == (probes == Door::Open ? 2 : 1); }));
        program.clock.step(21'000);
        QVERIFY(user.sees(question));
        room.probes = room.signIns = Door::Open;
        room.authorization.setPassword({});
        QVERIFY(user.press("Back"));
        QVERIFY(user.press("Join"));
        QTRY_VERIFY(user.sees("Participants"));
        QVERIFY(!user.sees(question));
    }

    void theLastLinkCounts() {
        room::Room first, second;
        test::Program program;
        program.start(first.link());
        program.shell->invoke({first.link()});
        program.shell->invoke({second.link()});
        QTRY_VERIFY(program.user.sees("Participants"));
        QVERIFY(first.clients().empty());
        QCOMPARE(second.portal.requests().size(), 1u);
    }

    void theBackKeyAsksBeforeItLeaves() {
        test::Program program;
        test::User &user = program.user;
        program.start();
        const auto boxes = [&] { return program.window().findChildren<AlertEX *>().size(); };
        program.manager().showSettings();
        QTRY_VERIFY(user.sees("Privacy policy"));
        test::type(&program.window(), Qt::Key_Back);
        QTRY_VERIFY(!user.sees("Privacy policy"));
        QCOMPARE(boxes(), 0);
        program.manager().showSettings();
        QVERIFY(user.press("Server address: http://portal.invalid/m"));
        QVERIFY(user.find("Cancel"));
        test::type(&program.window(), Qt::Key_Back);
        QTRY_COMPARE(boxes(), 0);
        QVERIFY(user.sees("Privacy policy"));
        test::type(&program.window(), Qt::Key_Back);
        QTRY_VERIFY(!user.sees("Privacy policy"));
        test::type(&program.window(), Qt::Key_Back);
        QTRY_VERIFY(user.find("Close the app") && !user.find("Leave the meeting"));
        test::type(&program.window(), Qt::Key_Back);
        QTRY_COMPARE(boxes(), 0);

        PlayerType::setRuntime({.system = RuntimeInfo::IOS});
        test::type(&program.window(), Qt::Key_Back);
        QTRY_VERIFY(user.find("Leave the meeting"));
        QVERIFY(!user.find("Close the app"));
        PlayerType::setRuntime({});
    }

    void whoClosesTheWindowInAMeetingIsAskedFirst() {
        room::Room room;
        room.personalData.role = room::Permissions::HOST;
        test::Program program;
        test::User &user = program.user;
        program.start(room.link());
        QTRY_VERIFY(user.sees("Participants"));
        room.call("record", "changeSettingsParameter", {"record", "true"});
        QTRY_VERIFY(record::RecordModule::getInstance().model()->record);
        QVERIFY(!program.window().close());
        QVERIFY(user.sees("The recording goes on"));
        QVERIFY(user.press("Cancel"));
        QVERIFY(user.press("Menu"));
        QVERIFY(user.press("Leave"));
        QVERIFY(user.press("Leave the meeting"));
        QVERIFY(user.press("Menu"));
        QVERIFY(user.press("Exit"));
        QVERIFY(!user.sees("The recording goes on"));
        QVERIFY(program.window().close());
    }

    void theInvitationLeadsBackToTheMeeting() {
        room::Room room;
        test::Program program;
        program.start(room.link());
        QTRY_VERIFY(program.user.sees("Participants"));
        program.shell->invoke({room.link()});
        QVERIFY(program.user.sees("Participants"));
        QCOMPARE(room.portal.requests().size(), 1u);
    }

    void strayNoticesPopNothing() {
        test::Program program;
        const Navigator *navigator = program.manager().navigator();
        QTRY_COMPARE(navigator->views().size(), 1);
        const View *login = navigator->activeView();
        emit program.modules.authorization.controller()->signInClosed();
        emit program.modules.personalData.controller()->profileAccepted();
        QCOMPARE(navigator->activeView(), login);
    }

    // Cameras that are neither at the front nor at the back are stored by their names.
    void aStoredCameraIsUsedWhileItIsThere_data() {
        using Position = DeviceCamera::Position;
        QTest::addColumn<QList<DeviceCamera>>("cameras");
        QTest::addColumn<QString>("stored");
        QTest::addColumn<QString>("used");
        const QList<DeviceCamera> phone{{"0", Position::Back}, {"1", Position::Front}};
        const QList<DeviceCamera> computer{{"Lid"}, {"Desk"}};
        QTest::newRow("front") << phone << "front"
                               << "front";
        QTest::newRow("back") << phone << "back"
                              << "back";
        QTest::newRow("no back") << phone.mid(1) << "back"
                                 << "1";
        QTest::newRow("computer") << computer << "front"
                                  << "Lid";
        QTest::newRow("chosen") << computer << "Desk"
                                << "Desk";
        QTest::newRow("unplugged") << computer.mid(0, 1) << "Desk"
                                   << "Lid";
        QTest::newRow("none") << QList<DeviceCamera>() << "front"
                              << "";
    }
    void aStoredCameraIsUsedWhileItIsThere() {
        QFETCH(QList<DeviceCamera>, cameras);
        QFETCH(QString, stored);
        QFETCH(QString, used);
        test::Program program;
        program.phone.lenses = cameras;
        TranslationSettingsManager::instance().mobileCamera = QString();
        program.manager().settings.camera = stored;
        program.manager().cameraPermissionGranted();
        QCOMPARE(TranslationSettingsManager::instance().mobileCamera(), used);
        QCOMPARE(program.manager().settings.camera(), used.isEmpty() ? stored : used);
    }
};

PALVANT_SUITE(MobileManagerTest)
#include "MobileManagerTest.moc"
