#include "desktop/userslist/UserMenu.h"

#include "desktop/userslist/UserEntries.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;
using userslist::UserVO;

UserMenu::UserMenu(const UserVO &user, QWidget *parent)
    : QMenu(parent), m_userId(user.id),
      m_isOwn(user.id() == ModelsFacade::getOwnUserId()), m_microphone{.start = "startMic",
                                                                       .stop = "stopMicLabel",
                                                                       .question = "stopMic",
                                                                       .switchIt =
                                                                           PVAPI::conferenceStartUserMic},
      m_camera{.start = "startCam",
               .stop = "stopCamLabel",
               .question = "stopCam",
               .switchIt = PVAPI::conferenceStartUserCam} {
    setAttribute(Qt::WA_DeleteOnClose);
    setAccessibleName(user.name);
    // When the participant leaves, somebody else takes their row, to whom the menu would seem to belong.
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this, [this] {
        if (!ModelsFacade::getUserById(m_userId))
            closeMenus();
    });
    addUserEntries(this, m_userId);
    addDevice(m_microphone);
    addDevice(m_camera);
    QAction *settings = addAction(text("menu", "userSettings"), this,
                                  [id = m_userId] { PVAPI::conferenceChangeUserSettings(id); });
    settings->setEnabled(!m_isOwn);
    allow(settings, {PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN});
    if (!m_isOwn)
        allow(addAction(text("menu", "removeUser"), this, &UserMenu::askToRemove),
              {PermissionVO::USERS_BLOCKING});

    if (!permissions::isAllowed({PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN}))
        return;
    const auto take = [this](Device &device) {
        return ExtendedResponder{.result = [menu = QPointer(this), &device](const QVariant &status) {
            if (menu)
                menu->showStatus(device, status.toString());
        }};
    };
    PVAPI::usersListGetMicStatus(m_userId, take(m_microphone));
    PVAPI::usersListGetCamStatus(m_userId, take(m_camera));
}

void UserMenu::addDevice(Device &device) {
    device.entry = addAction(QString(), this, [this, &device] { switchDevice(device); });
    device.entry->setEnabled(!m_isOwn);
    allow(device.entry, {PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN});
    showStatus(device, {});
}

void UserMenu::showStatus(Device &device, const QString &status) {
    device.status = status;
    device.entry->setText(text("menu", status == UserVO::OFF ? device.start : device.stop));
}

void UserMenu::switchDevice(const Device &device) {
    if (device.status == UserVO::OFF)
        return device.switchIt(m_userId, true);
    AlertEX::show({.message = text("menu", device.question),
                   .title = text("menu", "confirmHeader"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("menu", "stopBroadcastingOkLabel"),
                   .cancelLabel = text("menu", "startBroadcastingCancelLabel"),
                   .okHandler = [id = m_userId, stop = device.switchIt] { stop(id, false); }});
}

void UserMenu::askToRemove() {
    AlertEX::show({.message = richText("menu", "removeUserMessage", {ModelsFacade::getUserName(m_userId)}),
                   .title = text("menu", "confirmHeader"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("menu", "removeUserConfirm"),
                   .cancelLabel = text("menu", "btnCancel"),
                   .okHandler = [id = m_userId] { PVAPI::usersListBlockUser(id); }});
}

} // namespace palvant::desktop
