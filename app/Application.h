#pragma once

#include "core/PlayerType.h"
#include "core/connection/RecordConnectionManager.h"
#include "lib/log/GlobalExceptionHandler.h"
#include "lib/log/Warnings.h"
#include "modules/Modules.h"
#include "platform/device/DesktopDevice.h"
#include "platform/media/Devices.h"
#include "shell/Shell.h"

namespace palvant {

// The program put together, once, in the order in which it stands here. All of it lives as long as
// the program.
class Application {
public:
    struct Options {
        // Those of the command line. Explains them, and ends the program, where that can't be understood.
        static Options read(const QStringList &arguments);

        std::optional<PlayerType::Type> client{}; // none: the one in use
        QString storage{};                        // the user's data folder when empty
        QString system = RuntimeInfo::QNX;
        media::Devices::Kind devices = media::Devices::Kind::Real;
        QStringList links{};
    };

    // To the end of the program. Where it runs already, that one gets the links.
    static int run(Options options);

    explicit Application(const Options &options);

    QWidget &window() { return m_shell->window(); }

private:
    // What all else finds in place.
    struct Ground {
        explicit Ground(const Options &options);
        Warnings warnings;
        DesktopDevice device;
        GlobalExceptionHandler failures;
        std::unique_ptr<RecordConnectionManager> recording; // in place of a server, where a file is replayed
    };

    Ground m_ground;
    Modules m_modules;
    const std::unique_ptr<shell::Shell> m_shell;
};

} // namespace palvant
