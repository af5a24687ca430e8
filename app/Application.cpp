#include "app/Application.h"

#include "core/Const.h"
#include "core/PVAPI.h"
#include "desktop/Main.h"
#include "lib/store/Storage.h"
#include "lib/texts/FlexLocalizer.h"
#include "lib/texts/Resource.h"
#include "mobile/Main.h"
#include "modules/recordplayback/RecordFileReader.h"
#include "modules/recordplayback/RecorderOutput.h"
#include "modules/resources/ResourceFiles.h"
#include "platform/device/EndSignals.h"
#include "platform/widgets/Theme.h"
#include "shell/Invocations.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QDir>
#include <QFileInfo>
#include <QMessageBox>

namespace palvant {

static constexpr int widestPhone = 450; // held upright, in Qt's pixels

Application::Options Application::Options::read(const QStringList &arguments) {
    QCommandLineParser options;
    options.setApplicationDescription("Takes part in online meetings.");
    options.addHelpOption();
    options.addPositionalArgument("link", "Opens the room that an invitation leads to, or the recording.",
                                  "[link or file]");
    options.addOptions({
        {"client",
         "Your client: that of a computer (desktop), or that of a phone or tablet (phone). When nothing is "
         "said here: the one that runs already, otherwise the one used last, otherwise the one that fits the "
         "screen. Or the replay of a recording from a file (replay), also for a recorder that films its "
         "window (record).",
         "kind"},
        {"storage", "Keeps settings and all else there, not in your data folder.", "folder"},
        {"system",
         "Takes itself for a device of this kind: android or ios (with the client for phones), windows "
         "(with the one for computers), or web.",
         "name", "web"},
        {"devices", "Your cameras and microphones (real), synthetic ones, or none.", "kind", "real"},
    });
    options.process(arguments);
    const QHash<QString, PlayerType::Type> clients{{"phone", PlayerType::MOBILE},
                                                   {"desktop", PlayerType::WEB},
                                                   {"replay", PlayerType::OFFLINE_REPLAY},
                                                   {"record", PlayerType::SERVER_RECORD}};
    const QHash<QString, QString> systems{{"android", RuntimeInfo::ANDROID},
                                          {"ios", RuntimeInfo::IOS},
                                          {"windows", "Windows"},
                                          {"web", RuntimeInfo::QNX}};
    const QString system = systems.value(options.value("system"));
    const auto devices = media::Devices::kindNamed(options.value("devices"));
    std::optional<PlayerType::Type> client;
    if (options.isSet("client")) {
        if (!clients.contains(options.value("client")))
            options.showHelp(1);
        client = clients[options.value("client")];
    }
    if (system.isEmpty() || !devices)
        options.showHelp(1);
    QStringList links = options.positionalArguments();
    for (QString &link : links) { // the system may write the path of a file as "file:///..."
        if (const QUrl address(link); address.isLocalFile())
            link = address.toLocalFile();
    }
    if (!client && links.value(0).endsWith('.' + Const::ARCHIVE_EXTENSION, Qt::CaseInsensitive))
        client = PlayerType::OFFLINE_REPLAY;
    else if (!client && system != RuntimeInfo::QNX) // each other system belongs to one of the clients
        client = system == "Windows" ? PlayerType::WEB : PlayerType::MOBILE;
    if (client == PlayerType::OFFLINE_REPLAY || client == PlayerType::SERVER_RECORD) {
        for (QString &file : links) // a program that runs already gets the path, and may be in another folder
            file = QFileInfo(file).absoluteFilePath();
    }
    return {client, options.value("storage"), system, *devices, links};
}

// Each kind of client has a folder of its own, so that it can run beside the others. The files of the phone
// client are where they have always been.
static QString directoryOf(PlayerType::Type client) {
    static const QHash<PlayerType::Type, QString> names{{PlayerType::WEB, "desktop"},
                                                        {PlayerType::OFFLINE_REPLAY, "replay"},
                                                        {PlayerType::SERVER_RECORD, "record"}};
    return client == PlayerType::MOBILE ? Storage::directory() : Storage::path(names[client]);
}

// Deletes the unpacked recordings and the files of rooms that a killed program has left.
static void removeLeftovers() {
    for (const PlayerType::Type client :
         {PlayerType::MOBILE, PlayerType::WEB, PlayerType::OFFLINE_REPLAY, PlayerType::SERVER_RECORD}) {
        const QString directory = directoryOf(client);
        for (const QString &name :
             {recordplayback::RecordFileReader::TEMP_DIRECTORY, resources::ResourceFiles::FOLDER}) {
            QDir leftover(directory + '/' + name);
            if (leftover.exists())
                shell::Invocations::whereNobodyRuns(directory, [&] { leftover.removeRecursively(); });
        }
    }
}

// The program runs already, but doesn't answer. Opens a message box that says so.
static void showRunsAlready() {
    const DesktopDevice device;
    theme::setDensity(theme::Density::Mouse);
    theme::apply();
    QMessageBox box;
    box.setWindowTitle("Palvant");
    box.setIcon(QMessageBox::Warning);
    const auto show = [&box] {
        box.setText(text("alerts", "runsAlready"));
        box.show();
    };
    QObject::connect(&FlexLocalizer::instance(), &FlexLocalizer::localeChanged, &box, show);
    shell::Shell::loadTexts();
    QApplication::exec();
}

PlayerType::Type Application::clientInUse() {
    const QString desktop = directoryOf(PlayerType::WEB), phone = directoryOf(PlayerType::MOBILE);
    const QScreen *screen = QGuiApplication::primaryScreen();
    // The height says nothing: a laptop's screen is as low if its owner has everything enlarged.
    const bool isPhone = screen && screen->size().width() <= widestPhone;
    const QStringList clients = isPhone ? QStringList{phone, desktop} : QStringList{desktop, phone};
    return shell::Invocations::directoryInUse(clients) == phone ? PlayerType::MOBILE : PlayerType::WEB;
}

int Application::run(Options options) {
    if (!options.storage.isEmpty())
        Storage::setDirectory(options.storage);
    removeLeftovers();
    if (!options.client)
        options.client = clientInUse();
    Storage::setDirectory(directoryOf(*options.client));
    shell::Invocations starts;
    if (const auto exitCode = starts.begin(options.links)) {
        if (*exitCode == EXIT_FAILURE)
            showRunsAlready();
        return *exitCode;
    }
    Application application(options);
    QObject::connect(&starts, &shell::Invocations::invoked, application.m_shell.get(), &shell::Shell::invoke);
    application.window().show();
    endInOrder();
    return QApplication::exec();
}

static std::unique_ptr<shell::Shell> shellOf(PlayerType::Type client) {
    if (client == PlayerType::MOBILE)
        return std::make_unique<mobile::Main>();
    return std::make_unique<desktop::Main>();
}

Application::Application(const Options &options) : m_ground(options), m_shell(shellOf(PlayerType::type())) {
    if (PlayerType::isServerRecord())
        new recordplayback::RecorderOutput(m_shell.get());
    m_shell->invoke(options.links);
}

Application::Ground::Ground(const Options &options)
    : failures({LogHandlerAction(options.client.value_or(PlayerType::WEB) == PlayerType::MOBILE,
                                 PVAPI::logOnServer)}) {
    QGuiApplication::setApplicationDisplayName("Palvant");
    QGuiApplication::setDesktopFileName("palvant");
    PlayerType::setType(options.client.value_or(PlayerType::WEB));
    if (PlayerType::isDesktopReplay())
        recording = std::make_unique<RecordConnectionManager>();
    const bool isPhone = PlayerType::isMobile();
    const bool isTaken = isPhone || options.system == "Windows";
    PlayerType::setRuntime({.system = isTaken ? options.system : QSysInfo::prettyProductName()});
    media::Devices::instance().use(options.devices);
    theme::setDensity(isPhone ? theme::Density::Finger : theme::Density::Mouse);
    theme::apply();
}

} // namespace palvant
