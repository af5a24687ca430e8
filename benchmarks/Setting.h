#pragma once

#include "core/PlayerType.h"
#include "lib/store/Storage.h"
#include "lib/texts/FlexLocalizer.h"
#include "platform/device/DesktopDevice.h"
#include "platform/media/Devices.h"
#include "platform/widgets/Theme.h"

#include <QApplication>
#include <QTemporaryDir>

namespace palvant::benchmark {

// What a benchmark needs to run: the application, a storage of its own, the test devices, and the look and
// the texts of a client. Nothing is shown on the real screen, unless QT_QPA_PLATFORM says so.
template<class Application = QApplication>
class Setting {
    const bool m_hasScreen =
        qEnvironmentVariableIsSet("QT_QPA_PLATFORM") || qputenv("QT_QPA_PLATFORM", "offscreen");

public:
    Setting(int &argc, char **argv, PlayerType::Type client = PlayerType::WEB) : application(argc, argv) {
        Storage::setDirectory(storage.path());
        media::Devices::instance().use(media::Devices::Kind::Test);
        FlexLocalizer::instance().loadLocalesList({}, "locales/localesList.xml", {"en"});
        setClient(client);
    }

    static void setClient(PlayerType::Type client) {
        PlayerType::setType(client);
        theme::setDensity(PlayerType::isMobile() ? theme::Density::Finger : theme::Density::Mouse);
        theme::apply();
    }

    Application application;
    const QTemporaryDir storage;
    const DesktopDevice device;
};

} // namespace palvant::benchmark
