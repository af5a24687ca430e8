#include "Program.h"
#include "app/Application.h"
#include "desktop/resources/ResourceActions.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/record/RecordModule.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/desktop/ProgressBar.h"
#include "shell/Invocations.h"
#include "shell/Room.h"
#include "support/Suite.h"

#include <QFileDialog>

using namespace palvant;
using room::Door;
using room::Portal;
using room::Room;
using test::Program;

class StartTest : public QObject {
    Q_OBJECT

private slots:
    void theClientForComputersOpensFirst() {
        const QTemporaryDir storage;
        Storage::setDirectory(storage.path());
        QCOMPARE(Application::clientInUse(), PlayerType::WEB);
        QCOMPARE(Application::Options::read({"palvant", "--system", "ios"}).client, PlayerType::MOBILE);
        shell::Invocations phone;
        phone.begin({});
        QCOMPARE(Application::clientInUse(), PlayerType::MOBILE);
    }

    void countsToAHundred() {
        Room room;
        Program program(room.link());
        QList<double> percents;
        const auto note = [&] { percents << program.window().findChild<ProgressBar *>()->percent(); };
        QTRY_VERIFY(program.window().findChild<ProgressBar *>());
        note();
        connect(&program.modules.config, &ModulesConfig::preloaderUpdate, this, note);
        QVERIFY(program.waitForRoom());
        QCOMPARE(percents, QList<double>({40, 45, 51, 56, 62, 67, 73, 78, 84, 89, 95, 100}));
        QCOMPARE(program.window().windowTitle(), "Palvant");
        room.call("controlPanel", "setRoomName", {"Botany"});
        QTRY_COMPARE(program.window().windowTitle(), "Botany");
        QCOMPARE(room.complaints(), QStringList());
    }

    void aQuestionMayComeBeforeTheRoom() {
        Room room;
        room.hold("polls.getPolls");
        Program program(room.link());
        QVERIFY(room.waitFor("polls.getPolls"));
        bool isAnswered = false;
        AlertEX::show({.message = "Are you there?", .okHandler = [&] { isAnswered = true; }});
        room.release("polls.getPolls");
        QVERIFY(program.waitForRoom());
        QVERIFY(program.user.press("OK"));
        QVERIFY(isAnswered);
    }

    void theWindowComesBackAsItWas() {
        Program program;
        program.window().resize(program.window().width(), 650);
        program.window().close();
        program.shell.reset();
        program.shell = std::make_unique<desktop::Main>();
        QCOMPARE(program.window().height(), 650);
    }

    void aWindowFromAnotherScreenFits_data() {
        QTest::addColumn<QRect>("place");
        QTest::newRow("a larger screen") << QRect(0, 0, 3000, 3000);
        QTest::newRow("a screen that has gone") << QRect(700, 700, 900, 600);
    }
    void aWindowFromAnotherScreenFits() {
        QFETCH(QRect, place);
        Program program;
        program.window().setGeometry(place);
        program.window().close();
        program.shell.reset();
        program.shell = std::make_unique<desktop::Main>();
        QVERIFY(program.window().screen()->availableGeometry().contains(program.window().geometry()));
    }

    void whoClosesTheWindowInAMeetingIsAskedFirst() {
        Room room;
        room.personalData.role = room::Permissions::HOST;
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        QVERIFY(!program.window().close());
        QVERIFY(!program.user.sees("The recording goes on"));
        QVERIFY(program.user.press("Cancel"));
        room.call("record", "changeSettingsParameter", {"record", "true"});
        QTRY_VERIFY(record::RecordModule::getInstance().model()->record);
        QVERIFY(!program.window().close());
        QVERIFY(program.user.sees("The recording goes on"));
        QVERIFY(program.user.press("OK"));
        QVERIFY(!program.window().isVisible());
    }

    void asksAGuestForThePassword() {
        Room room;
        room.authorization.setPassword("sesame");
        Program program(room.link());
        QVERIFY(program.user.enter("Meeting password", "simsalabim"));
        QVERIFY(program.user.press("Sign in"));
        QTRY_VERIFY(program.user.sees("The event password you entered is not valid"));
        QVERIFY(program.user.press("OK"));
        QCOMPARE(qobject_cast<QLineEdit *>(program.user.find("Meeting password"))->text(), "");
        QVERIFY(program.user.type("sesame"));
        test::type(&program.window(), Qt::Key_Return);
        QVERIFY(program.waitForRoom());
        QCOMPARE(room.complaints(), QStringList());
    }

    // The room asks for no password, so the form to sign in opens only after the refusal.
    void theRefusedTryAgain_data() {
        QTest::addColumn<QString>("userId");
        QTest::newRow("guest") << "";
        QTest::newRow("known to the portal") << "7";
    }
    void theRefusedTryAgain() {
        QFETCH(QString, userId);
        Room room;
        room.portal.parameters["userId"] = room.portal.parameters["sessionId"] = userId;
        room.refusal = {.code = "webinar_full"};
        Program program(room.link());
        QTRY_VERIFY(program.user.sees("The maximum number of event participants"));
        room.refusal.reset();
        QVERIFY(program.user.press("OK"));
        QVERIFY(program.user.press("Sign in"));
        QVERIFY(program.waitForRoom());
        QCOMPARE(room.clients().front()->signIn().value(4), userId.isEmpty());
    }

    void whoIsRefusedLateStartsAnew_data() {
        QTest::addColumn<bool>("isInRoom");
        QTest::addColumn<bool>("mayTryAgain");
        QTest::newRow("in the room") << true << true;
        QTest::newRow("in the room, for good") << true << false;
        QTest::newRow("while the room loads") << false << true;
    }
    void whoIsRefusedLateStartsAnew() {
        QFETCH(bool, isInRoom);
        QFETCH(bool, mayTryAgain);
        Room room;
        if (!isInRoom)
            room.hold("personalData.getUserId");
        Program program(room.link());
        QVERIFY(isInRoom ? program.waitForRoom() : bool(room.waitFor("personalData.getUserId")));
        room.call("authorization", "authError", {mayTryAgain, "userLocked"});
        QTRY_VERIFY(program.user.sees("is blocked for your account"));
        room.hangUp();
        QTRY_VERIFY(room.clients().empty());
        room.release("personalData.getUserId");
        if (mayTryAgain) {
            QVERIFY(program.user.press("OK"));
        } else {
            QVERIFY(program.user.press("Join another meeting"));
            QVERIFY(program.user.press("Join")); // the line already holds the link of this meeting
        }
        QVERIFY(room.waitForClient());
        QVERIFY(program.waitForRoom());
    }

    // Each fault has its own message box, from which the participant can try again.
    void tellsWhatFailed_data() {
        QTest::addColumn<QString>("fault");
        QTest::addColumn<QString>("message");
        QTest::newRow("no link") << "link"
                                 << "Paste the link from your invitation";
        QTest::newRow("not a link") << "words"
                                    << "The program doesn't know yet where your meetings are held";
        QTest::newRow("a code that nobody knows") << "code"
                                                  << "There is no meeting with this code";
        QTest::newRow("a faulty portal") << "portal"
                                         << "The server did not answer properly";
        QTest::newRow("no server") << "server"
                                   << "Could not connect to the server";
    }
    void tellsWhatFailed() {
        QFETCH(QString, fault);
        QFETCH(QString, message);
        Room room;
        if (fault == "code")
            room.portal.next(Portal::Reply::error("notFound"));
        if (fault == "portal")
            room.portal.next({.status = 500});
        if (fault == "server")
            room.probes = Door::Closed;
        Program program(fault == "link" ? "" : fault == "words" ? "the meeting at ten" : room.link());
        QTRY_VERIFY(program.user.sees(message));
        QTest::qWait(100);
        QCOMPARE(program.window().findChildren<AlertEX *>().size(), 1);
        room.probes = Door::Open;
        if (fault == "link" || fault == "words")
            QVERIFY(program.user.type(' ' + room.link() + ' ')); // copied together with spaces
        QVERIFY(program.user.press("Join"));
        QVERIFY(program.waitForRoom());
    }

    void aCodeGoesToThePortalOfTheLastMeeting() {
        Room room;
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        room.controlPanel.finish("webinarFinishedByTutor");
        QVERIFY(program.user.press("Join another meeting"));
        QTRY_VERIFY(program.user.sees("A code goes to 127.0.0.1."));
        room.portal.code = "428-711";
        QVERIFY(program.user.type(" 428-711 "));
        QVERIFY(program.user.press("Join"));
        QVERIFY(program.waitForRoom());
        QCOMPARE(room.portal.requests().back().form["code"], "428-711");
        room.hangUp();
        QVERIFY(program.user.press("Connect again"));
        QVERIFY(program.waitForRoom());
    }

    void theFirstKnownLanguageIsSpoken_data() {
        QTest::addColumn<QStringList>("system");
        QTest::addColumn<QString>("chosen");
        QTest::addColumn<QString>("spoken");
        QTest::newRow("second") << QStringList{"de", "ru", "en"} << ""
                                << "ru";
        QTest::newRow("none") << QStringList{"de", "fr"} << ""
                              << "en";
        QTest::newRow("chosen") << QStringList{"en"} << "ru"
                                << "ru";
    }
    void theFirstKnownLanguageIsSpoken() {
        QFETCH(QStringList, system);
        QFETCH(QString, chosen);
        test::Phone computer;
        computer.locales = system;
        const FlexLocalizer &localizer = FlexLocalizer::instance();
        QSignalSpy changes(&localizer, &FlexLocalizer::localeChanged);
        shell::Shell::loadTexts(chosen);
        QVERIFY(changes.wait(test::patience));
        QTEST(localizer.selectedLocale()->idName(), "spoken");
    }

    void anotherLinkLeadsOutOfTheRoom() {
        Room first, second;
        first.controlPanel.add({.name = "pollWindow", .uid = "poll"});
        first.polls.add({.id = "when", .name = "When?", .open = true, .freeAnswer = true, .started = true});
        Program program(first.link());
        QVERIFY(program.waitForRoom());
        first.call("permissions", "updateRoles", {QVariant(QVariantList{1, "9", "Gardener", QVariant(), 0})});
        QTRY_VERIFY(ModelsFacade::getRoleById("9"));
        first.call("controlPanel", "setRoomName", {"Botany"});
        QTRY_COMPARE(program.window().windowTitle(), "Botany");
        for (const QString &link : {first.link(), QString("minutes.pdf")}) {
            program.shell->invoke({link});
            QVERIFY(!program.user.find("Cancel"));
        }
        program.shell->invoke({second.link()});
        QVERIFY(program.user.press("OK"));
        QTRY_VERIFY(first.clients().empty());
        QCOMPARE(program.window().windowTitle(), "Palvant");
        QVERIFY(second.waitForClient());
        QVERIFY(program.waitForRoom());
        QCOMPARE(program.podArea()->resizebleWindows().size(), 4);
        QCOMPARE(PVAPI::getRolesId(), QStringList({"1", "2", "3"}));

        const QPointer<QDialog> dialog = desktop::chooseFile(&program.window());
        second.hangUp();
        QTRY_VERIFY(!shell::isInMeeting());
        program.shell->invoke({first.link()}); // there is no meeting to leave, and so no question
        QVERIFY(first.waitForClient());
        QTRY_VERIFY(!dialog);
        for (const QWidget *window : QApplication::topLevelWidgets())
            QVERIFY2(window->parent() || window == &program.window(), window->metaObject()->className());
        QCOMPARE(first.complaints() + second.complaints(), QStringList());
    }

    void theComputerStaysAwakeDuringAMeeting() {
        Room room;
        Program program(room.link());
        QVERIFY(!program.computer.awake);
        QVERIFY(program.waitForRoom());
        QVERIFY(program.computer.awake);
        room.hangUp();
        QTRY_VERIFY(program.user.sees("Connection lost"));
        QVERIFY(!program.computer.awake);
        QVERIFY(program.user.press("Connect again"));
        QVERIFY(program.waitForRoom());
        QVERIFY(program.computer.awake);
    }

    void aLostOrEndedMeetingLeadsIntoTheNext() {
        Room room;
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        room.hangUp();
        QTRY_VERIFY(program.user.sees("Connection lost"));
        test::type(&program.window(), Qt::Key_Escape);
        QVERIFY(program.user.press("Connect again"));
        QVERIFY(program.waitForRoom());

        room.controlPanel.finish("webinarFinishedByTutor");
        QTRY_VERIFY(program.user.sees("The host has ended the meeting"));
        QVERIFY(!program.user.find("Connect again"));
        QVERIFY(program.user.press("Join another meeting"));
        QVERIFY(program.user.press("Join")); // the line still holds the link
        QVERIFY(program.waitForRoom());
    }

    void theLogGoesToThePortalWithoutSecrets() {
        Room room;
        room.portal.code = "428-711";
        room.authorization.setPassword("sesame");
        room.portal.actions["SavePalvantClientLog"] = [](const Portal::Request &) { return Portal::Reply(); };
        Program program(room.link());
        QVERIFY(program.user.enter("Meeting password", "sesame"));
        QVERIFY(program.user.press("Sign in"));
        QVERIFY(program.waitForRoom());
        PVAPI::getRoomInfo([](const auto &) {}); // the answer holds the code
        PVAPI::inviteUsers("email", "eve@example.org");
        QVERIFY(room.waitFor("usersList.inviteUsers"));
        room.chat.say("bob", "Nobody else is to read this");
        room.call("controlPanel", "saveClientLogs");
        QTRY_VERIFY(program.user.sees("Log sent"));
        const auto form = room.portal.requests().back().form;
        QCOMPARE(form["scopeName"], room.roomName);
        QVERIFY(form["logText"].contains("Welcome to videoconference. Version 4.6.12.181\n"));
        QVERIFY(form["logText"].contains("getRoomInfo returned"));
        for (const char *secret : {"428-711", "sesame", "eve@example.org", "Nobody else"})
            QVERIFY2(!form["logText"].contains(secret), qPrintable(form["logText"]));
    }

    void theLogTellsWhyNoServerAnswers() {
        Room room;
        room.probes = Door::Closed;
        room.portal.actions["SavePalvantClientLog"] = [](const Portal::Request &) { return Portal::Reply(); };
        Program program(room.link());
        QTRY_VERIFY(program.user.sees("Could not connect to the server"));
        QVERIFY(program.user.press("Send the log"));
        QTRY_VERIFY(program.user.sees("Log sent"));
        QVERIFY(room.portal.requests().back().form["logText"].contains("NetConnection.Connect.Rejected"));
        QVERIFY(program.user.press("OK"));
        room.probes = Door::Open;
        QVERIFY(program.user.press("Join"));
        QVERIFY(program.waitForRoom());
    }

    void noPortalHearsOfAnother() {
        Room first, second;
        first.usersList.add({.id = "bob", .name = "Bob Confidential"});
        second.portal.actions["SavePalvantClientLog"] = [](const Portal::Request &) {
            return Portal::Reply();
        };
        Program program(first.link());
        QVERIFY(program.waitForRoom());
        program.shell->invoke({second.link()});
        QVERIFY(program.user.press("OK"));
        QVERIFY(second.waitForClient());
        QVERIFY(program.waitForRoom());
        second.call("controlPanel", "saveClientLogs");
        QTRY_VERIFY(program.user.sees("Log sent"));
        const QString log = second.portal.requests().back().form["logText"];
        QVERIFY(log.contains("getUsersList returned"));
        QVERIFY2(!log.contains("Bob"), qPrintable(log));
    }
};

PALVANT_SUITE(StartTest)
#include "StartTest.moc"
