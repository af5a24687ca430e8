#include "app/Application.h"

#include "lib/log/GarbageCollector.h"
#include "platform/GuardedApplication.h"

using palvant::Application;

static Application::Options read(int argc, char **argv) {
    const QCoreApplication program(argc, argv); // so that --help works without a screen
    return Application::Options::read(program.arguments());
}

int main(int argc, char **argv) {
    palvant::GarbageCollector::prepare();
    const Application::Options options = read(argc, argv);
    palvant::GuardedApplication program(argc, argv);
    return Application::run(options);
}
