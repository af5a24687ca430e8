#include "app/Application.h"

#include "lib/log/GarbageCollector.h"
#include "platform/GuardedApplication.h"

#include <cstring>
#include <span>

using palvant::Application;

static Application::Options read(int argc, char **argv) {
    const QCoreApplication program(argc, argv); // so that --help works without a screen
    return Application::Options::read(program.arguments());
}

// Everybody on this computer can read the command lines of all programs. But a link holds the code of a room.
static void hideLinks(int argc, char **argv) {
    for (char *argument : std::span(argv, std::size_t(argc))) {
        if (std::strstr(argument, "://"))
            std::memset(argument, 0, std::strlen(argument));
    }
}

int main(int argc, char **argv) {
    palvant::GarbageCollector::prepare();
    const Application::Options options = read(argc, argv);
    hideLinks(argc, argv);
    palvant::GuardedApplication program(argc, argv);
    return Application::run(options);
}
