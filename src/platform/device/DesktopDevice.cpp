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

// --- Staying awake

// Somebody in the user's session who can be asked to keep the computer awake, if they are there. When our
// connection to the bus ends, it may sleep again.
struct DesktopDevice::Keeper {
    QString name, path, release;
    QVariantList wish;

    static const QList<Keeper> &all();

    QDBusPendingCall ask(const QString &method, const QVariantList &arguments) const {
        auto call = QDBusMessage::createMethodCall(name, path, name, method);
        call.setArguments(arguments);
        return QDBusConnection::sessionBus().asyncCall(call);
    }
};

// The screen saver leaves the screen on. But it isn't heard any more when the participant locks the screen
// and goes on listening: then only the session manager keeps the computer from falling asleep.
const QList<DesktopDevice::Keeper> &DesktopDevice::Keeper::all() {
    static constexpr uint notToSleep = 4;
    static const QString us = QCoreApplication::applicationName(), reason = "Meeting";
    static const QList<Keeper> keepers{
        {"org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", "UnInhibit", {us, reason}},
        {"org.gnome.SessionManager", "/org/gnome/SessionManager", "Uninhibit", {us, 0u, reason, notToSleep}}};
    return keepers;
}

DesktopDevice::~DesktopDevice() {
    keepAwake(false);
}

void DesktopDevice::keepAwake(bool on) {
    if (m_awake == on || !hasSession())
        return;
    m_awake = on;
    for (const Keeper &keeper : Keeper::all()) {
        if (on)
            ask(keeper);
        else if (m_promises.contains(keeper.name))
            keeper.ask(keeper.release, {m_promises.take(keeper.name)});
    }
}

void DesktopDevice::ask(const Keeper &keeper) {
    auto *answer = new QDBusPendingCallWatcher(keeper.ask("Inhibit", keeper.wish), this);
    connect(answer, &QDBusPendingCallWatcher::finished, this, [this, answer, &keeper] {
        answer->deleteLater();
        const QDBusPendingReply<uint> promise = *answer;
        if (promise.isError())
            return;
        if (m_awake && !m_promises.contains(keeper.name))
            m_promises[keeper.name] = promise.value();
        else
            keeper.ask(keeper.release, {promise.value()});
    });
}

void DesktopDevice::requestPermission(Access, std::function<void(Permission)> answer) {
    answer(Permission::Granted);
}

QList<DeviceCamera> DesktopDevice::cameras() const {
    return media::Devices::instance().cameras();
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
