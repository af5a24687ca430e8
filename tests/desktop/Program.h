#pragma once

#include "core/Const.h"
#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/connection/RecordConnectionManager.h"
#include "core/events/SystemEvent.h"
#include "desktop/Main.h"
#include "desktop/ResizableWindowExtended.h"
#include "lib/store/Cookies.h"
#include "lib/store/Storage.h"
#include "modules/Modules.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"
#include "room/Room.h"
#include "support/Phone.h"
#include "support/User.h"

namespace palvant::test {

// The whole desktop client, in a window on the screen.
struct Program {
    // The link is the link or the file with which the program is started.
    explicit Program(const QString &link = {}, PlayerType::Type type = PlayerType::WEB) : type(type) {
        if (PlayerType::isDesktopReplay())
            recording.emplace();
        show(window(), {1000, 600});
        shell->invoke(link.isEmpty() ? QStringList() : QStringList{link});
    }
    ~Program() {
        shell.reset();
        SystemEvent::isAllModulesInitialized = false;
        PlayerType::setType(PlayerType::MOBILE);
        theme::setDensity(theme::Density::Finger);
    }

    QWidget &window() { return shell->window(); }
    bool waitForRoom() {
        return waitFor([this] { return podArea() && podArea()->isVisible(); });
    }
    ResizableWindowsContainer *podArea() { return window().findChild<ResizableWindowsContainer *>(); }
    // "uid x,y width,height" for each window, in percent, from the back to the front. A hidden window has a
    // "-" at the end, a maximized one a "+".
    QStringList windows() {
        CommitPass::validateNow();
        QStringList all;
        for (const ResizableWindow *window : podArea()->inDepth()) {
            const WindowState &state = window->state;
            all << QString("%1 %2,%3 %4,%5")
                           .arg(static_cast<const desktop::ResizableWindowExtended *>(window)
                                    ->viewSettigns->uid())
                           .arg(state.xPercent)
                           .arg(state.yPercent)
                           .arg(state.widthPercent)
                           .arg(state.heightPercent) +
                       (window->isHidden() ? "-" : "") + (state.maximize ? "+" : "");
        }
        return all;
    }

    const PlayerType::Type type;
    QTemporaryDir storage;
    Phone computer;
    std::optional<RecordConnectionManager> recording; // stands for the server in the replay of a file
    Modules modules;
    std::unique_ptr<desktop::Main> shell = [this] {
        computer.hasKeys = true;
        Storage::setDirectory(storage.path());
        Cookies::i().setCookies(Const::ROOM_COOKIES, "autoShowWizards", false); // they would cover the room
        Cookies::i().setCookies(Const::ROOM_COOKIES, "portal", "");             // of an earlier test
        PlayerType::setType(type);
        theme::setDensity(theme::Density::Mouse);
        return std::make_unique<desktop::Main>();
    }();
    User user{window()};
};

} // namespace palvant::test
