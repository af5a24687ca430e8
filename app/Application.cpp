#include "Application.h"

#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "lib/store/Storage.h"
#include "lib/texts/FlexLocalizer.h"
#include "platform/widgets/Theme.h"

namespace palvant {

Application::Ground::Ground(const Options &options) : failures({LogHandlerAction(true, PVAPI::logOnServer)}) {
    if (!options.storage.isEmpty())
        Storage::setDirectory(options.storage);
    PlayerType::setRuntime({.system = options.system});
    media::Devices::instance().use(options.devices);
    theme::apply();
    FlexLocalizer::instance().loadLocalesList({}, "locales/localesList.xml", device.language());
}

Application::Application(const Options &options) : m_ground(options) {
    if (!options.link.isEmpty())
        m_window.open(options.link);
}

} // namespace palvant
