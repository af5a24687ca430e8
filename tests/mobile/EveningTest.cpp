#include "Program.h"
#include "room/Room.h"
#include "support/LogLines.h"
#include "support/Suite.h"
#include "support/User.h"

using namespace palvant;

namespace {

const QStringList signIn{"authorization.getSettingsParameter", "authorization.getSettingsParameter",
                         "personalData.getUserId", "personalData.showProfile"};
const QStringList theRest{"controlPanel.getViewSettings",        "usersList.getUsersList",
                          "usersList.isOpenPresenceCheckWindow", "permissions.getRoles",
                          "permissions.getOwnPermissions",       "chat.getClientChats",
                          "conference.getTranslationWindows",    "conference.getConferenceSettings",
                          "conference.getSettingsParameter",     "conference.getTranslationSettings",
                          "record.getSettingsParameter",         "share.getSharedWindows",
                          "resources.getResourcesList",          "resources.getResourceFileLimitations",
                          "resources.getSettingsParameter",      "polls.getPolls"};

// The commands that the room got since the last call of this function.
QStringList commands(room::Room &room) {
    const QStringList came = room.commands();
    room.forget();
    return came;
}

} // namespace

class EveningTest : public QObject {
    Q_OBJECT

private slots:
    // From the link in an invitation to the end of the evening.
    void leadsThroughAWholeEvening() {
        const test::LogLines log;
        room::Room room;
        room.portal.code = "428-711";
        room.authorization.setPassword("sesame");
        room.personalData.wantsProfile = true;
        room.usersList.add({.id = "9", .name = "Ada"});

        test::Program program;
        test::User &user = program.user;
        program.start(room.link());
        QVERIFY(user.enter("Meeting password", "simsalabim"));
        QVERIFY(user.press("Sign in"));
        QTRY_VERIFY(user.sees("The event password you entered is not valid"));
        QVERIFY(user.press("OK"));
        QVERIFY(user.press("Meeting password"));
        QVERIFY(user.type("sesame"));
        QCOMPARE(commands(room), QStringList());
        QVERIFY(user.press("Sign in"));

        QVERIFY(user.enter("Name", "Ada"));
        QCOMPARE(commands(room), signIn + QStringList{"personalData.getPersonalData"});
        QVERIFY(user.press("Save"));
        QTRY_VERIFY(user.sees("Somebody here has this name"));
        QVERIFY(user.enter("Name", "Grace"));
        QVERIFY(!user.sees("Somebody here has this name"));
        QCOMPARE(commands(room), QStringList{"personalData.setPersonalData"});
        QVERIFY(user.press("Save"));
        QTRY_VERIFY(user.sees("Participants"));
        QCOMPARE(commands(room), QStringList{"personalData.setPersonalData"} + theRest);

        room.authorization.setPassword("");
        room.personalData.wantsProfile = false;
        room.hangUp();
        QTRY_VERIFY(user.sees("The connection to the meeting was lost"));
        QVERIFY(user.press("Connect again"));
        QTRY_VERIFY(user.sees("Participants"));
        QCOMPARE(commands(room), signIn + theRest);

        room::Room other;
        other.portal.parameters.insert({{"userId", "7"}, {"sessionId", "8f21c0"}});
        program.shell->invoke({other.link()});
        QTRY_VERIFY(!other.clients().empty() && room.clients().empty());
        QTRY_VERIFY(user.sees("Participants"));
        QCOMPARE(commands(room), QStringList());
        QCOMPARE(commands(other), signIn + theRest);

        other.controlPanel.finish("webinarFinishedByTutor");
        QTRY_VERIFY(user.sees("The host has ended the meeting"));
        QVERIFY(!user.find("OK") && !user.find("Connect again"));
        QTRY_VERIFY(test::isReached(user.find("Close")));
        test::type(&program.window(), Qt::Key_Back);
        QTRY_VERIFY(user.sees("Do you want to leave the meeting"));
        QTimer::singleShot(0, &room, [&] { user.press("Close the app"); });
        QCOMPARE(QCoreApplication::exec(), 0);
        QCOMPARE(commands(other), QStringList());
        QCOMPARE(room.complaints() + other.complaints(), QStringList());
        for (const char *secret : {"428-711", "simsalabim", "sesame", "8f21c0"})
            QCOMPARE(log.lines.filter(secret), QStringList());
        QVERIFY(!log.lines.filter("***").isEmpty());
    }

    void aHostLearnsWhoTurnsToSomethingElse() {
        room::Room room;
        test::Program program;
        program.start(room.link());
        QTRY_VERIFY(program.user.sees("Participants"));
        room.call("usersList", "getActiveStatus", {});
        const QString command = "usersList.setUserActiveStatus";
        QCOMPARE(room.waitFor(command).arguments, QVariantList{true});
        emit qApp->applicationStateChanged(Qt::ApplicationSuspended);
        QCOMPARE(room.waitFor(command).arguments, QVariantList{false});
        emit qApp->applicationStateChanged(Qt::ApplicationActive);
        QCOMPARE(room.waitFor(command).arguments, QVariantList{true});
    }
};

PALVANT_SUITE(EveningTest)
#include "EveningTest.moc"
