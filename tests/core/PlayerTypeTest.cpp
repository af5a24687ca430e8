#include "core/PlayerType.h"
#include "lib/log/Errors.h"
#include "support/Suite.h"

using namespace palvant;

class PlayerTypeTest : public QObject {
    Q_OBJECT

private slots:
    void cleanup() {
        PlayerType::setType(PlayerType::MOBILE);
        PlayerType::setRuntime({});
    }

    void aRecordedRoomMakesTheDesktopClientAReplay_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<PlayerType::Type>("inARecording");
        QTest::newRow("phone") << PlayerType::MOBILE << PlayerType::MOBILE;
        QTest::newRow("desktop") << PlayerType::WEB << PlayerType::ONLINE_REPLAY;
        QTest::newRow("replay of a file") << PlayerType::OFFLINE_REPLAY << PlayerType::OFFLINE_REPLAY;
        QTest::newRow("recorder") << PlayerType::SERVER_RECORD << PlayerType::SERVER_RECORD;
    }
    void aRecordedRoomMakesTheDesktopClientAReplay() {
        QFETCH(PlayerType::Type, kind);
        PlayerType::setType(kind);
        for (const char *next : {"room", ""}) {
            PlayerType::setRoom("room$1");
            QTEST(PlayerType::type(), "inARecording");
            PlayerType::setRoom(next);
            QCOMPARE(PlayerType::type(), kind);
        }
    }

    void tellsTheServerItsSystem_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<QString>("runtime");
        QTest::addColumn<QString>("system"); // null where OS() throws
        QTest::newRow("iOS") << PlayerType::MOBILE << RuntimeInfo::IOS << "ios";
        QTest::newRow("Android") << PlayerType::MOBILE << RuntimeInfo::ANDROID << "android";
        QTest::newRow("another phone") << PlayerType::MOBILE << RuntimeInfo::QNX << "web";
        QTest::newRow("computer") << PlayerType::WEB << "Windows 10"
                                  << "web";
        QTest::newRow("replay") << PlayerType::ONLINE_REPLAY << "Windows 10" << QString();
        QTest::newRow("recorder") << PlayerType::SERVER_RECORD << "Linux" << QString();
    }
    void tellsTheServerItsSystem() {
        QFETCH(PlayerType::Type, kind);
        QFETCH(QString, runtime);
        QFETCH(QString, system);
        PlayerType::setType(kind);
        PlayerType::setRuntime({.system = runtime});
        if (system.isNull())
            QVERIFY_EXCEPTION_THROWN(PlayerType::OS(), Error);
        else
            QCOMPARE(PlayerType::OS(), system);
    }

    void readsTheVersion() {
        PlayerType::setRuntime({.version = "WIN 11,10,102,55"});
        QCOMPARE(PlayerType::version(), 11.1);
        PlayerType::setRuntime({.version = "WIN 10,3,0,0"});
        QCOMPARE(PlayerType::version(), 10.3);
    }
};

PALVANT_SUITE(PlayerTypeTest)
#include "PlayerTypeTest.moc"
