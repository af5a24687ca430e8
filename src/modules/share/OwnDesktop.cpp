#include "modules/share/OwnDesktop.h"

#include "core/ModelsFacade.h"
#include "core/PlayerType.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/share/ShareController.h"
#include "modules/share/model/StreamDesktopShareArea.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/rtmp/Connection.h"

#include <QCoreApplication>

namespace palvant::share {

OwnDesktop::OwnDesktop(ShareController &controller, ShareModel &model)
    : m_controller(controller), m_model(model) {
    connect(&m_companion, &Companion::started, this, &OwnDesktop::openArea);
    connect(&m_companion, &Companion::stopped, this, &OwnDesktop::removeAreas);
    connect(&m_companion, &Companion::missing, this, &OwnDesktop::companionMissing);
    connect(&m_model, &ShareModel::areasChanged, this, &OwnDesktop::followAreas);
    permissions::follow(this, {permissions::PermissionVO::SHARE_DESKTOP}, [this](bool isAllowed) {
        if (!isAllowed)
            end();
    });
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this, &OwnDesktop::end);
    followServer();
}

void OwnDesktop::start(const QString &windowId, const QString &areaId) {
    if (m_companion.start())
        m_place = {windowId, areaId};
}

// --- Its area

void OwnDesktop::openArea(bool asStream) {
    const Place place = std::exchange(m_place, {});
    const auto desktop =
        asStream ? std::make_shared<StreamDesktopShareArea>() : std::make_shared<DesktopShareArea>();
    desktop->userId = ModelsFacade::getOwnUserId();
    if (const AreaPointer area = m_model.getShareAreaById(place.areaId); area && !area->hasContent())
        desktop->id = area->id;
    WindowPointer window = m_model.getShareWindowById(place.windowId);
    if (!window)
        window = m_model.shareWindowsList.first();
    if (window)
        return showIn(window->id, desktop);
    m_controller.openWindow(
        [this, desktop](const AbstractShareArea &area) {
            desktop->id = area.id;
            showIn(area.shareWindowId, desktop);
        },
        [this] { refused(); });
}

void OwnDesktop::showIn(const QString &windowId, const std::shared_ptr<DesktopShareArea> &desktop) {
    desktop->shareWindowId = windowId;
    m_controller.createArea(*desktop, [this](bool isAccepted) {
        if (!m_companion.isSending()) // it was stopped before the server answered
            removeAreas();
        else if (!isAccepted)
            refused();
    });
}

// The sharing goes on: a host may have kept an area for this desktop, or open one later.
void OwnDesktop::refused() {
    const rtmp::Connection *connection = ModelsFacade::getNetConnection();
    if (connection && connection->isConnected() && m_companion.isSending() && areas().empty())
        AlertEX::show({.message = text("share", "desktopAreaRefused"),
                       .title = text("alerts", "titleError"),
                       .comesByItself = true});
}

void OwnDesktop::removeAreas() {
    for (const auto &desktop : areas()) {
        const QString id = desktop->id;
        m_closingIds << id;
        m_controller.removeAreaOnServer(desktop->shareWindowId, id,
                                        [this, id](bool) { m_closingIds.removeOne(id); });
    }
}

std::vector<std::shared_ptr<DesktopShareArea>> OwnDesktop::areas() const {
    const QString own = ModelsFacade::getOwnUserId();
    auto desktops = m_model.areas<DesktopShareArea>();
    std::erase_if(desktops, [&](const auto &desktop) { return own.isEmpty() || desktop->userId != own; });
    return desktops;
}

// --- The end

void OwnDesktop::cancel() {
    if (m_model.checkingDesktop)
        end();
}

void OwnDesktop::stop() {
    m_companion.stop();
    removeAreas();
}

void OwnDesktop::end() {
    const bool isShared = m_model.translatingDesktop || m_companion.isSending();
    m_companion.release();
    if (isShared)
        removeAreas();
}

void OwnDesktop::release() {
    m_companion.release();
    m_closingIds.clear(); // no answer comes any more
    // The server can't tell any more that the desktop isn't sent.
    if (const auto own = m_ownUser.lock())
        own->desktopStatus = userslist::UserVO::OFF;
}

// If a host chooses another participant's desktop for the area, the sharing goes on: the host can choose this
// one again.
void OwnDesktop::followAreas() {
    const bool isGone = std::ranges::any_of(m_areaIds, [this](const QString &id) {
        return !m_closingIds.contains(id) && !m_model.getShareAreaById<DesktopShareArea>(id);
    });
    m_areaIds.clear();
    for (const auto &desktop : areas())
        m_areaIds << desktop->id;
    // The companion may be sending although the server receives nothing at the moment.
    if (isGone && (m_model.translatingDesktop || m_companion.isSending()))
        stop();
}

// The server writes into the participant's record whether it receives their desktop.
void OwnDesktop::followServer() {
    const auto follow = [this] {
        const auto own = ModelsFacade::getOwnUserModel();
        m_ownUser = own;
        if (own)
            m_model.translatingDesktop =
                PlayerType::isOnline() && own->desktopStatus == userslist::UserVO::ON;
    };
    const auto &users = ModelsFacade::getUsersList();
    connect(&users, &ObservableListBase::recordChanged, this,
            [follow](const Record *user, const QString &field) {
                if (field == "desktopStatus" && user == ModelsFacade::getOwnUserModel().get())
                    follow();
            });
    connect(&users, &ObservableListBase::listChanged, this, [this, follow] {
        if (m_ownUser.lock() != ModelsFacade::getOwnUserModel())
            follow();
    });
}

} // namespace palvant::share
