#include "platform/device/DesktopDevice.h"
#include "support/Phone.h"
#include "support/Suite.h"

#include <QDBusConnection>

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

} // namespace

class DeviceTest : public QObject {
    Q_OBJECT

private slots:
    void aComputerStaysAwakeWhileAsked() {
        QProcess bus;
        bus.start("dbus-daemon", {"--session", "--nofork", "--print-address"});
        QVERIFY(bus.waitForReadyRead());
        const QByteArray address = bus.readLine().trimmed();
        const auto stop = qScopeGuard([&] {
            qunsetenv("DBUS_SESSION_BUS_ADDRESS");
            bus.kill();
            bus.waitForFinished();
        });
        qputenv("DBUS_SESSION_BUS_ADDRESS", address);
        ScreenSaver saver;
        QDBusConnection service = QDBusConnection::connectToBus(address, "saver");
        QVERIFY(service.registerService("org.freedesktop.ScreenSaver"));
        QVERIFY(
            service.registerObject("/org/freedesktop/ScreenSaver", &saver, QDBusConnection::ExportAllSlots));

        DesktopDevice device;
        device.keepAwake(true);
        device.keepAwake(true);
        QTRY_COMPARE(saver.held.size(), 1);
        device.keepAwake(false);
        QTRY_VERIFY(saver.held.isEmpty());

        // Taken back before the answer is there.
        device.keepAwake(true);
        device.keepAwake(false);
        QTRY_COMPARE(saver.last, 2u);
        QTRY_VERIFY(saver.held.isEmpty());
        QDBusConnection::disconnectFromBus("saver");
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
};

PALVANT_SUITE(DeviceTest)
#include "DeviceTest.moc"
