#include "app/Application.h"

#include "platform/GuardedApplication.h"

#include <QCommandLineParser>

using palvant::Application;
using palvant::PlayerType;
using palvant::RuntimeInfo;
using palvant::media::Devices;

static Application::Options read(int argc, char **argv) {
    const QCoreApplication program(argc, argv); // the help needs no screen
    QCommandLineParser options;
    options.setApplicationDescription("Takes part in online meetings.");
    options.addHelpOption();
    options.addPositionalArgument("link", "Opens the room that an invitation leads to.", "[link]");
    options.addOptions({
        {"client", "How you take part: with a phone's views (phone). Others are being built.", "kind",
         "phone"},
        {"storage", "Keeps settings and all else there, not in your data folder.", "folder"},
        {"system", "Takes itself for a device of this kind: android, ios or web.", "name", "web"},
        {"devices", "Your cameras and microphones (real), synthetic ones, or none.", "kind", "real"},
    });
    options.process(program);
    const QHash<QString, QString> systems{
        {"android", RuntimeInfo::ANDROID}, {"ios", RuntimeInfo::IOS}, {"web", RuntimeInfo::QNX}};
    const QHash<QString, PlayerType::Type> clients{{"phone", PlayerType::MOBILE}};
    const QString system = systems.value(options.value("system"));
    const auto devices = Devices::kindNamed(options.value("devices"));
    if (!clients.contains(options.value("client")) || system.isEmpty() || !devices)
        options.showHelp(1);
    return {clients.value(options.value("client")), options.value("storage"), system, *devices,
            options.positionalArguments()};
}

int main(int argc, char **argv) {
    const Application::Options options = read(argc, argv);
    palvant::GuardedApplication program(argc, argv);
    return Application::run(options);
}
