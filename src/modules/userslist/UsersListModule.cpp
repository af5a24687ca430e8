#include "modules/userslist/UsersListModule.h"

#include "core/access/AccessService.h"
#include "core/access/ModuleAccessStrategy.h"
#include "modules/chat/ChatModule.h"
#include "modules/permissions/AccessRules.h"

namespace palvant::userslist {

using permissions::allow;
using permissions::PermissionVO;

void UsersListModule::viewsRegister() {
    AccessService::addStrategy("MenuItem", "createPrivateChatButton",
                               new ModuleAccessStrategy(&chat::ChatModule::getInstance()));
    allow("MenuItem", "createPrivateChatButton", {PermissionVO::CHAT_OPEN_PRIVATE_CHAT});
    allow("MenuItem", "userPermissionsButton", {PermissionVO::ROOM_ADMINISTRATION});
    allow("UserMenu", {}, {PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN}, {"controlUserBroadcasting"});
    allow("MenuItem", "roleButton", {PermissionVO::ROOM_ADMINISTRATION});
    allow("RoleItem", {}, {PermissionVO::ROOM_ADMINISTRATION});
    allow("MenuItem", "userslistUserInfoButton", {PermissionVO::USER_INFO});
    allow("UsersListMenu", {}, {PermissionVO::ROOM_ADMINISTRATION});
    allow("ButtonWithIcon", "actions",
          {PermissionVO::ROOM_ADMINISTRATION, PermissionVO::USER_INFO, PermissionVO::CHAT_OPEN_PRIVATE_CHAT},
          BasicAccessStrategy::SHOWN, ExtendedAccessStrategy::DISJUNCTION);
    allow("ButtonWithIcon", "usersListSettingsButton", {PermissionVO::ROOM_ADMINISTRATION});
}

} // namespace palvant::userslist
