#include "platform/device/DesktopDevice.h"

#include "platform/media/Devices.h"

#include <QDBusConnection>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>

namespace palvant {

// The session's screen saver, where there is one. What it holds back ends with our connection at the latest.
static QDBusPendingCall askScreenSaver(const QString &method, const QVariantList &arguments) {
    const QString name = "org.freedesktop.ScreenSaver";
    auto call = QDBusMessage::createMethodCall(name, "/org/freedesktop/ScreenSaver", name, method);
    call.setArguments(arguments);
    return QDBusConnection::sessionBus().asyncCall(call);
}

DesktopDevice::~DesktopDevice() {
    keepAwake(false);
}

void DesktopDevice::requestPermission(Access, std::function<void(Permission)> answer) {
    answer(Permission::Granted);
}

QList<DeviceCamera> DesktopDevice::cameras() const {
    return media::Devices::instance().cameras();
}

void DesktopDevice::keepAwake(bool on) {
    // Without a running session the bus would start one.
    if (m_awake == on || qEnvironmentVariableIsEmpty("DBUS_SESSION_BUS_ADDRESS"))
        return;
    m_awake = on;
    if (!on) {
        if (m_inhibition)
            askScreenSaver("UnInhibit", {*std::exchange(m_inhibition, {})});
        return;
    }
    auto *answer = new QDBusPendingCallWatcher(
        askScreenSaver("Inhibit", {QCoreApplication::applicationName(), "Meeting"}), this);
    connect(answer, &QDBusPendingCallWatcher::finished, this, [this, answer] {
        answer->deleteLater();
        const QDBusPendingReply<uint> cookie = *answer;
        if (cookie.isError())
            return;
        if (m_awake && !m_inhibition)
            m_inhibition = cookie.value();
        else
            askScreenSaver("UnInhibit", {cookie.value()});
    });
}

QString DesktopDevice::systemName() const {
#if defined(Q_OS_MACOS)
    return "macOS";
#elif defined(Q_OS_WIN)
    return "Windows";
#else
    return "Linux";
#endif
}

QString DesktopDevice::language() const {
    return QLocale::system().uiLanguages().value(0).section('-', 0, 0);
}

} // namespace palvant
