#include "support/Suite.h"

#include <QApplication>

// tests-x [Suite] [options of Qt Test]: runs one suite, or all of them.
int main(int argc, char **argv)
{
    QApplication application(argc, argv);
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
