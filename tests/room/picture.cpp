#include "app/Application.h"
#include "core/Const.h"
#include "core/events/SystemEvent.h"
#include "lib/store/Cookies.h"
#include "lib/store/Storage.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/ModuleViewSettingsVO.h"
#include "platform/GuardedApplication.h"
#include "room/Company.h"

#include <QTemporaryDir>

using namespace palvant;

static constexpr QSize computer{1280, 800}; // the screen that is missing would be smaller

// room-picture FILE [options of the program] [link or file]: joins a room without a screen, and saves a
// picture of what the participant sees. Without a link it opens a practice room, in which the client for
// computers is a host.
int main(int argc, char **argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    GuardedApplication program(argc, argv);
    QStringList arguments = program.arguments();
    const QString picture = arguments.size() > 1 ? arguments.takeAt(1) : "room.png";
    Application::Options options = Application::Options::read(arguments);
    const QTemporaryDir storage;

    room::Room room;
    if (options.client != PlayerType::MOBILE)
        room.personalData.role = room::Permissions::HOST;
    const room::Company company(room);
    const bool isPractice = options.links.isEmpty();
    if (isPractice)
        options.links.append(room.link());
    Storage::setDirectory(storage.path());
    Cookies::i().setCookies(Const::ROOM_COOKIES, "autoShowWizards", false); // they would cover the room
    options.devices = media::Devices::Kind::Test;
    Application application(options);
    if (!PlayerType::isMobile())
        application.window().resize(computer);
    application.window().show();

    const bool isIn = room.waitUntil([] { return SystemEvent::isAllModulesInitialized; }, 30'000);
    // The poll would cover the whiteboard.
    if (const auto poll = PVAPI::controlPanelGetViewSettingsByName(Const::POLL_VIEW); poll && isPractice)
        poll->hidden = true;
    room.waitUntil([] { return false; }, 3'000); // until the splash screen is gone and all pictures are there
    if (!application.window().grab().save(picture))
        qFatal("%s can't be written", qPrintable(picture));
    if (!isIn)
        qWarning("The room did not open");
    for (const QString &complaint : room.complaints())
        qWarning("Wrong: %s", qPrintable(complaint));
    return isIn && room.complaints().isEmpty() ? 0 : 1;
}
