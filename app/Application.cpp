#include "app/Application.h"

#include "core/PVAPI.h"
#include "lib/store/Storage.h"
#include "mobile/Main.h"
#include "platform/widgets/Theme.h"
#include "shell/Invocations.h"

#include <QApplication>

namespace palvant {

int Application::run(const Options &options) {
    if (!options.storage.isEmpty())
        Storage::setDirectory(options.storage);
    shell::Invocations starts;
    if (const auto exitCode = starts.begin(options.links))
        return *exitCode;
    Application application(options);
    QObject::connect(&starts, &shell::Invocations::invoked, application.m_shell.get(), &shell::Shell::invoke);
    application.window().show();
    return QApplication::exec();
}

Application::Application(const Options &options)
    : m_ground(options), m_shell(std::make_unique<mobile::Main>()) {
    m_shell->invoke(options.links);
}

Application::Ground::Ground(const Options &options) : failures({LogHandlerAction(true, PVAPI::logOnServer)}) {
    QGuiApplication::setApplicationDisplayName("Palvant");
    QGuiApplication::setDesktopFileName("palvant");
    PlayerType::setType(options.client);
    PlayerType::setRuntime({.system = options.system});
    media::Devices::instance().use(options.devices);
    theme::apply();
}

} // namespace palvant
