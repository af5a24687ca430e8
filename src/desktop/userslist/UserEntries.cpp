#include "desktop/userslist/UserEntries.h"

#include "desktop/userslist/RoleItem.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/ChatModule.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"

namespace palvant::desktop {

void addUserEntries(QMenu *menu, const QString &userId) {
    using permissions::PermissionVO;
    const bool isHere = ModelsFacade::getUserById(userId) != nullptr;
    const auto add = [&](const QString &label, const QString &permission, bool isEnabled, auto act) {
        QAction *entry = menu->addAction(text("menu", label), menu, [act, userId] { act(userId); });
        entry->setEnabled(isEnabled);
        permissions::allow(entry, {permission});
    };
    add("userInfo", PermissionVO::USER_INFO, isHere,
        [](const QString &id) { PVAPI::showUserInfo(id, "info"); });
    if (chat::ChatModule::getInstance().isEnabled())
        add("privateChat", PermissionVO::CHAT_OPEN_PRIVATE_CHAT,
            isHere && userId != ModelsFacade::getOwnUserId(), PVAPI::openPrivateChat);
    add("userPermissions", PermissionVO::ROOM_ADMINISTRATION, isHere, PVAPI::showUserPermissions);
    menu->addMenu(new RoleItem(userId, menu));
}

} // namespace palvant::desktop
