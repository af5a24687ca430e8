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

UserMenu::UserMenu(const UserVO &user, QWidget *parent) : QMenu(parent), m_userId(user.id) {
    setAttribute(Qt::WA_DeleteOnClose);
    setAccessibleName(user.name);
    // When the participant leaves, somebody else takes their row, to whom the menu would seem to belong.
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this, [this] {
        if (!ModelsFacade::getUserById(m_userId))
            closeMenus();
    });
    const bool isOwn = m_userId == ModelsFacade::getOwnUserId();
    addUserEntries(this, m_userId);
    addDeviceEntries(this, m_userId);
    QAction *settings = addAction(text("menu", "userSettings"), this,
                                  [id = m_userId] { PVAPI::conferenceChangeUserSettings(id); });
    settings->setEnabled(!isOwn);
    allow(settings, {PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN});
    if (!isOwn)
        allow(addAction(text("menu", "removeUser"), this, &UserMenu::askToRemove),
              {PermissionVO::USERS_BLOCKING});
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
