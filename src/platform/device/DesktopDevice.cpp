#include "platform/device/DesktopDevice.h"

#include "platform/media/Devices.h"

#include <QDBusConnection>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>

namespace palvant {

// Without this check, the D-Bus library would start a session of its own.
static bool hasSession() {
    return !qEnvironmentVariableIsEmpty("DBUS_SESSION_BUS_ADDRESS");
}

// --- Motion

static const QString desktop = "org.freedesktop.portal.Desktop";
static const QString desktopPath = "/org/freedesktop/portal/desktop";
static const QString desktopSettings = "org.freedesktop.portal.Settings";
static const QString motionGroup = "org.gnome.desktop.interface";
static const QString motionName = "enable-animations";

DesktopDevice::DesktopDevice() {
    if (!hasSession())
        return;
    QDBusConnection bus = QDBusConnection::sessionBus();
    bus.connect(desktop, desktopPath, desktopSettings, "SettingChanged", this,
                SLOT(settingChanged(QString, QString, QDBusVariant)));
    auto question = QDBusMessage::createMethodCall(desktop, desktopPath, desktopSettings, "Read");
    question.setArguments({motionGroup, motionName});
    auto *answer = new QDBusPendingCallWatcher(bus.asyncCall(question), this);
    connect(answer, &QDBusPendingCallWatcher::finished, this, [this, answer] {
        answer->deleteLater();
        const QDBusPendingReply<QDBusVariant> value = *answer;
        if (!value.isError())
            settingChanged(motionGroup, motionName, value.value().variant().value<QDBusVariant>());
    });
}

void DesktopDevice::settingChanged(const QString &group, const QString &name, const QDBusVariant &value) {
    if (group == motionGroup && name == motionName)
        m_wantsLessMotion = !value.variant().toBool();
}

// --- The screen

// Calls the screen saver of the user's session, if there is one. When our connection to the bus ends, the
// screen may go dark again.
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
    if (m_awake == on || !hasSession())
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

QStringList DesktopDevice::languages() const {
    QStringList languages = QLocale::system().uiLanguages();
    for (QString &language : languages)
        language = language.section('-', 0, 0); // without the country
    return languages;
}

} // namespace palvant
