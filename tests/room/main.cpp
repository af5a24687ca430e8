#include "platform/media/Devices.h"
#include "room/Companion.h"
#include "room/Company.h"
#include "room/Desktop.h"
#include "room/Replay.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QTextStream>
#include <QTimer>

#include <csignal>

using namespace palvant::room;

// Writes the companion's port into the file in which the clients of this build look for it. The file is
// removed when the practice room ends.
static void tellPort(quint16 port) {
    const QDir folder(QCoreApplication::applicationDirPath() + "/config");
    static const QByteArray path = QFile::encodeName(folder.filePath("drostel-client-config.xml"));
    QFile file(QFile::decodeName(path));
    if (!folder.mkpath(".") || !file.open(QFile::WriteOnly))
        qFatal("Clients can't find the companion: %s", qPrintable(file.errorString()));
    file.write("<config><entry key=\"port\">" + QByteArray::number(port) + "</entry></config>\n");
    for (const int end : {SIGINT, SIGTERM}) {
        std::signal(end, [](int) {
            std::remove(path.constData());
            std::_Exit(0);
        });
    }
}

// Opens a room to try the client with, and prints the link to it.
int main(int argc, char **argv) {
    QCoreApplication application(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription("A meeting room on this computer, to try the client with.");
    options.addHelpOption();
    options.addOptions({
        {"password", "Asks guests for this event password.", "text"},
        {"profile", "Asks participants to fill in their profile first."},
        {"role", "The role of each participant: listener, speaker or host.", "role", "listener"},
        {"alone", "Leaves out the other participants."},
        {"recording", "Replays a recording in place of the room. The client for phones has no replays."},
        {"companion", "Imitates the other program on your computer that shares your desktop."},
        {"older-companion", "Imitates the older version of that program."},
        {"refuse", "Refuses this command, for example share.setActiveArea. Can be given more than once.",
         "command"},
        {"delay", "Each command takes this long to arrive, as over a slow line.", "milliseconds", "0"},
        {"quiet", "Prints only the link."},
    });
    options.process(application);

    palvant::media::Devices::instance().use(palvant::media::Devices::Kind::Test);
    Room room;
    room.authorization.setPassword(options.value("password"));
    room.personalData.wantsProfile = options.isSet("profile");
    const QMap<QString, QString> roles{
        {"listener", Permissions::LISTENER}, {"speaker", Permissions::SPEAKER}, {"host", Permissions::HOST}};
    if (!roles.contains(options.value("role")))
        options.showHelp(1);
    room.personalData.role = roles.value(options.value("role"));
    std::optional<Company> company;
    std::optional<Replay> replay;
    if (options.isSet("recording"))
        replay.emplace(room);
    else if (!options.isSet("alone"))
        company.emplace(room);
    else // the window shows when a host opens a poll
        room.controlPanel.add({.name = "pollWindow", .hidden = true, .uid = "w5", .x = 60, .y = 10});

    for (const QString &command : options.values("refuse"))
        room.fail(command);

    if (const int delay = options.value("delay").toInt(); delay > 0) {
        room.delay(true);
        QObject::connect(&room, &Room::commanded, &room, [&room, delay] {
            QTimer::singleShot(delay, Qt::PreciseTimer, &room, [&room] { room.arrive(); });
        });
    }

    std::optional<Companion> companion;
    std::unique_ptr<Desktop> desktop;
    if (options.isSet("companion") || options.isSet("older-companion")) {
        companion.emplace(options.isSet("companion") ? Companion::Newer : Companion::Older);
        tellPort(companion->port());
        QObject::connect(&*companion, &Companion::captured, [&](const QString &userId, bool on) {
            desktop = on ? std::make_unique<Desktop>(room, userId) : nullptr;
        });
    }

    QTextStream out(stdout);
    if (!options.isSet("quiet")) {
        QObject::connect(&room, &Room::entered,
                         [&](Client *client) { out << client->userId << " enters" << Qt::endl; });
        QObject::connect(&room, &Room::left,
                         [&](Client *client) { out << client->userId << " leaves" << Qt::endl; });
        QObject::connect(&room, &Room::commanded, [&](const Command &command) {
            out << command.client->userId << ": " << command.name << Qt::endl;
        });
    }
    QObject::connect(&room, &Room::complained, [&](const QString &complaint) {
        QTextStream(stderr) << "Wrong: " << complaint << Qt::endl;
    });
    out << room.link() << Qt::endl;
    return application.exec();
}
