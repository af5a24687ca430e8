#include "app/Application.h"

#include "lib/log/GarbageCollector.h"
#include "platform/GuardedApplication.h"

#include <QThreadPool>

#include <cstdlib>

using palvant::Application;

static Application::Options read(int argc, char **argv) {
    const QCoreApplication program(argc, argv); // so that --help works without a screen
    return Application::Options::read(program.arguments());
}

static constexpr int patience = 3000; // milliseconds

int main(int argc, char **argv) {
    palvant::GarbageCollector::prepare();
    const Application::Options options = read(argc, argv);
    palvant::GuardedApplication program(argc, argv);
    const int exitCode = Application::run(options);
    // A page of a document can take for ever to paint. Qt would wait for it.
    if (!QThreadPool::globalInstance()->waitForDone(patience))
        std::_Exit(exitCode);
    return exitCode;
}
