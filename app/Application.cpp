#include "app/Application.h"

#include "core/PVAPI.h"
#include "desktop/Main.h"
#include "lib/store/Storage.h"
#include "mobile/Main.h"
#include "platform/widgets/Theme.h"
#include "shell/Invocations.h"

#include <QApplication>
#include <QCommandLineParser>

namespace palvant {

Application::Options Application::Options::read(const QStringList &arguments) {
    QCommandLineParser options;
    options.setApplicationDescription("Takes part in online meetings.");
    options.addHelpOption();
    options.addPositionalArgument("link", "Opens the room that an invitation leads to.", "[link]");
    options.addOptions({
        {"client",
         "Your client: that of a phone or tablet (phone), or that of a computer (desktop). The one that "
         "runs, or "
         "that was used last, when nothing is said here.",
         "kind"},
        {"storage", "Keeps settings and all else there, not in your data folder.", "folder"},
        {"system", "Takes itself for a device of this kind: android, ios or web.", "name", "web"},
        {"devices", "Your cameras and microphones (real), synthetic ones, or none.", "kind", "real"},
    });
    options.process(arguments);
    const QHash<QString, PlayerType::Type> clients{{"phone", PlayerType::MOBILE},
                                                   {"desktop", PlayerType::WEB}};
    const QHash<QString, QString> systems{
        {"android", RuntimeInfo::ANDROID}, {"ios", RuntimeInfo::IOS}, {"web", RuntimeInfo::QNX}};
    const QString system = systems.value(options.value("system"));
    const auto devices = media::Devices::kindNamed(options.value("devices"));
    std::optional<PlayerType::Type> client;
    if (options.isSet("client")) {
        if (!clients.contains(options.value("client")))
            options.showHelp(1);
        client = clients[options.value("client")];
    }
    if (system.isEmpty() || !devices)
        options.showHelp(1);
    return {client, options.value("storage"), system, *devices, options.positionalArguments()};
}

int Application::run(Options options) {
    if (!options.storage.isEmpty())
        Storage::setDirectory(options.storage);
    // So that both can run at once. The phone's files are where they have always been.
    const QString phone = Storage::directory(), desktop = Storage::path("desktop");
    if (!options.client)
        options.client = shell::Invocations::directoryInUse({phone, desktop}) == desktop ? PlayerType::WEB
                                                                                         : PlayerType::MOBILE;
    Storage::setDirectory(options.client == PlayerType::MOBILE ? phone : desktop);
    shell::Invocations starts;
    if (const auto exitCode = starts.begin(options.links))
        return *exitCode;
    Application application(options);
    QObject::connect(&starts, &shell::Invocations::invoked, application.m_shell.get(), &shell::Shell::invoke);
    application.window().show();
    return QApplication::exec();
}

static std::unique_ptr<shell::Shell> shellOf(PlayerType::Type client) {
    if (client == PlayerType::MOBILE)
        return std::make_unique<mobile::Main>();
    return std::make_unique<desktop::Main>();
}

Application::Application(const Options &options) : m_ground(options), m_shell(shellOf(PlayerType::type())) {
    m_shell->invoke(options.links);
}

Application::Ground::Ground(const Options &options) : failures({LogHandlerAction(true, PVAPI::logOnServer)}) {
    QGuiApplication::setApplicationDisplayName("Palvant");
    QGuiApplication::setDesktopFileName("palvant");
    PlayerType::setType(options.client.value_or(PlayerType::MOBILE));
    const bool isPhone = PlayerType::isMobile();
    PlayerType::setRuntime({.system = isPhone ? options.system : QSysInfo::prettyProductName()});
    media::Devices::instance().use(options.devices);
    theme::setDensity(isPhone ? theme::Density::Finger : theme::Density::Mouse);
    theme::apply();
}

} // namespace palvant
