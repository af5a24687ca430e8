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

// Owns all parts of the program, and makes them in the order in which the members stand below.
class Application {
public:
    struct Options {
        // Reads the command line. If an option is wrong, prints the help and ends the program.
        static Options read(const QStringList &arguments);

        std::optional<PlayerType::Type> client{}; // empty: see clientInUse()
        QString storage{};                        // empty: the user's data folder
        QString system = RuntimeInfo::QNX;
        media::Devices::Kind devices = media::Devices::Kind::Real;
        QStringList links{};
    };

    // The client that runs already, otherwise the one that was used last, otherwise the one that fits
    // the screen.
    static PlayerType::Type clientInUse();
    // Runs the program until it ends. If it runs already, hands the links over to it and returns at once.
    static int run(Options options);

    explicit Application(const Options &options);

    QWidget &window() { return m_shell->window(); }

private:
    // What must be there before anything else is made.
    struct Ground {
        explicit Ground(const Options &options);
        Warnings warnings;
        DesktopDevice device;
        GlobalExceptionHandler failures;
        std::unique_ptr<RecordConnectionManager> recording; // stands for the server in the replay of a file
    };

    Ground m_ground;
    Modules m_modules;
    const std::unique_ptr<shell::Shell> m_shell;
};

} // namespace palvant
