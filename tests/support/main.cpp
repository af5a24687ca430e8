#include "platform/GuardedApplication.h"
#include "platform/device/DesktopDevice.h"
#include "platform/widgets/Theme.h"
#include "support/Suite.h"

#include <QTemporaryDir>

#include <sys/resource.h>

// Undefined behaviour ends the program like a failed assertion, and prints where it happened.
extern "C" const char *__ubsan_default_options() {
    return "print_stacktrace=1:abort_on_error=1";
}

// Usage: tests-modules [Suite] [options of Qt Test]. Without a suite, all run.
int main(int argc, char **argv) {
    // Ends an endless loop after five minutes of computing, however busy the computer is.
    const rlimit longest{300, 300};
    setrlimit(RLIMIT_CPU, &longest);
    // What a test stores goes neither into the user's own folder nor to another test.
    const QTemporaryDir data;
    qputenv("XDG_DATA_HOME", data.path().toLocal8Bit());
    qputenv("QTEST_DISABLE_STACK_DUMP", "1"); // after a leak, Qt Test would wait for the sanitizer for ever
    palvant::GuardedApplication application(argc, argv);
    const palvant::DesktopDevice device;
    palvant::theme::apply();
    QStringList arguments = application.arguments();
    const auto &suites = palvant::test::suites();
    if (const auto one = suites.find(arguments.value(1)); one != suites.end()) {
        arguments.removeAt(1);
        return one->second(arguments);
    }
    if (arguments.size() > 1 && !arguments.at(1).startsWith('-'))
        qFatal("no suite %s", qPrintable(arguments.at(1)));
    int failed = 0;
    for (const auto &[name, run] : suites)
        failed += run(arguments) != 0;
    return failed;
}
