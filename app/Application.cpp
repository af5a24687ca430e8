#include "app/Application.h"

#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "lib/store/Storage.h"
#include "mobile/Invocations.h"
#include "platform/widgets/Theme.h"

#include <QApplication>

namespace palvant {

int Application::run(const Options &options) {
    if (!options.storage.isEmpty())
        Storage::setDirectory(options.storage);
    mobile::Invocations starts;
    if (const auto exitCode = starts.begin(options.links))
        return *exitCode;
    Application application(options);
    QObject::connect(&starts, &mobile::Invocations::invoked, &application.m_shell, &mobile::Main::invoke);
    application.window().show();
    return QApplication::exec();
}

Application::Application(const Options &options) : m_ground(options) {
    m_shell.invoke(options.links);
}

Application::Ground::Ground(const Options &options) : failures({LogHandlerAction(true, PVAPI::logOnServer)}) {
    QGuiApplication::setApplicationDisplayName("Palvant");
    QGuiApplication::setDesktopFileName("palvant");
    PlayerType::setRuntime({.system = options.system, .language = device.language()});
    media::Devices::instance().use(options.devices);
    theme::apply();
}

} // namespace palvant
