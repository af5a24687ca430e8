#include "platform/device/DesktopDevice.h"
#include "platform/device/EndSignals.h"
#include "support/Phone.h"
#include "support/Suite.h"

#include <QDBusConnection>

#include <csignal>

using namespace palvant;

namespace {

// Stands in for the session's screen saver.
class ScreenSaver : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.ScreenSaver")

public:
    QList<uint> held;
    uint last = 0;

public slots:
    uint Inhibit(const QString &, const QString &) {
        held << ++last;
        return last;
    }
    void UnInhibit(uint cookie) { held.removeOne(cookie); }
};

// Stands in for the one who sends the computer to sleep.
class SessionManager : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.gnome.SessionManager")

public:
    uint forbidden = 0;

public slots:
    uint Inhibit(const QString &, uint, const QString &, uint flags) {
        forbidden = flags;
        return 7;
    }
    void Uninhibit(uint cookie) { forbidden = cookie == 7 ? 0 : forbidden; }
};

// Stands in for the settings of the desktop.
class Settings : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.portal.Settings")

public slots:
    QDBusVariant Read(const QString &, const QString &) {
        return QDBusVariant(QVariant::fromValue(QDBusVariant(false)));
    }

signals:
    void SettingChanged(const QString &group, const QString &name, const QDBusVariant &value);
};

// A D-Bus session for this test only.
struct Session {
    Session() {
        bus.start("dbus-daemon", {"--session", "--nofork", "--print-address"});
        QVERIFY(bus.waitForReadyRead());
        const QByteArray address = bus.readLine().trimmed();
        qputenv("DBUS_SESSION_BUS_ADDRESS", address);
        services = QDBusConnection::connectToBus(address, "services");
    }
    ~Session() {
        QDBusConnection::disconnectFromBus("services");
        qunsetenv("DBUS_SESSION_BUS_ADDRESS");
        bus.kill();
        bus.waitForFinished();
    }

    bool offer(const QString &service, const QString &path, QObject *object) {
        return services.registerService(service) &&
               services.registerObject(path, object, QDBusConnection::ExportAllContents);
    }

    QProcess bus;
    QDBusConnection services{"none"};
};

} // namespace

class DeviceTest : public QObject {
    Q_OBJECT

private slots:
    void aComputerStaysAwakeWhileAsked() {
        ScreenSaver saver;
        QVERIFY(m_session.offer("org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", &saver));

        DesktopDevice device;
        device.keepAwake(true);
        device.keepAwake(true);
        QTRY_COMPARE(saver.held.size(), 1);
        device.keepAwake(false);
        QTRY_VERIFY(saver.held.isEmpty());

        // The wish is taken back before the screen saver has answered.
        device.keepAwake(true);
        device.keepAwake(false);
        QTRY_COMPARE(saver.last, 2u);
        QTRY_VERIFY(saver.held.isEmpty());
    }

    void aComputerDoesNotSleepBehindALockedScreen() {
        SessionManager manager;
        QVERIFY(m_session.offer("org.gnome.SessionManager", "/org/gnome/SessionManager", &manager));
        DesktopDevice device;
        device.keepAwake(true);
        QTRY_COMPARE(manager.forbidden, 4u); // to suspend
        device.keepAwake(false);
        QTRY_COMPARE(manager.forbidden, 0u);
    }

    void aComputerMayAskForLessMotion() {
        Settings settings;
        QVERIFY(
            m_session.offer("org.freedesktop.portal.Desktop", "/org/freedesktop/portal/desktop", &settings));
        const DesktopDevice device;
        QTRY_VERIFY(device.wantsLessMotion());
        emit settings.SettingChanged("org.gnome.desktop.interface", "enable-animations", QDBusVariant(true));
        QTRY_VERIFY(!device.wantsLessMotion());
    }

    void aPhoneTakesTheComputersPlace() {
        Device &before = Device::instance();
        {
            test::Phone phone;
            QCOMPARE(&Device::instance(), &phone);
            phone.answersAtOnce = false;
            phone.permissions[Device::Access::Camera] = Permission::Denied;
            QList<Permission> answers;
            phone.requestPermission(Device::Access::Camera, [&](Permission answer) { answers << answer; });
            QVERIFY(answers.isEmpty());
            phone.answer();
            QCOMPARE(answers, QList{Permission::Denied});
        }
        QCOMPARE(&Device::instance(), &before);
    }

    void theEndOfTheSessionEndsTheProgramInOrder() {
        std::signal(SIGHUP, SIG_IGN); // as "nohup" does, so that the program outlives its terminal
        endInOrder();
        QVERIFY(std::signal(SIGHUP, SIG_DFL) == SIG_IGN);
        QTimer::singleShot(0, this, [] { raise(SIGTERM); });
        QCOMPARE(QCoreApplication::exec(), 0);
    }

private:
    Session m_session;
};

PALVANT_SUITE(DeviceTest)
#include "DeviceTest.moc"
