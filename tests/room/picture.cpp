#include "app/Application.h"
#include "core/events/SystemEvent.h"
#include "lib/store/Storage.h"
#include "platform/GuardedApplication.h"
#include "room/Company.h"

#include <QTemporaryDir>

using namespace palvant;

// room-picture FILE [options of the program] [link]: joins a room without a screen, and saves a picture of
// what the participant sees. Without a link it opens a practice room.
int main(int argc, char **argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    GuardedApplication program(argc, argv);
    Application::Options options = Application::Options::read(program.arguments());
    const QString file = options.links.isEmpty() ? "room.png" : options.links.takeFirst();
    const QTemporaryDir storage;

    room::Room room;
    const room::Company company(room);
    Storage::setDirectory(storage.path());
    options.devices = media::Devices::Kind::Test;
    if (options.links.isEmpty())
        options.links.append(room.link());
    Application application(options);
    application.window().show();

    const bool isIn = room.waitUntil([] { return SystemEvent::isAllModulesInitialized; }, 30'000);
    room.waitUntil([] { return false; }, 3'000); // until the splash screen is gone and all pictures are there
    if (!application.window().grab().save(file))
        qFatal("%s can't be written", qPrintable(file));
    if (!isIn)
        qWarning("The room did not open");
    for (const QString &complaint : room.complaints())
        qWarning("Wrong: %s", qPrintable(complaint));
    return isIn && room.complaints().isEmpty() ? 0 : 1;
}
