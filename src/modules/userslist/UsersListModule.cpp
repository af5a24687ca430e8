#include "modules/userslist/UsersListModule.h"

#include "core/access/AccessService.h"
#include "core/access/ExtendedAccessStrategy.h"
#include "modules/permissions/PermissionsFacade.h"

namespace palvant::userslist {

using permissions::PermissionVO;

void UsersListModule::viewsRegister() {
    using Rule = ExtendedAccessStrategy;
    const auto right = [](const QString &name) {
        return ParametersObject(ModelsFacade::getOwnPermissionByName(name));
    };
    const auto allow = [&](const QString &viewClass, const QString &id, const QString &name,
                           const QStringList &fields = BasicAccessStrategy::SHOWN) {
        AccessService::addStrategy(viewClass, id, new Rule({right(name)}, Rule::CONJUNCTION, fields));
    };
    allow("MenuItem", "createPrivateChatButton", PermissionVO::CHAT_OPEN_PRIVATE_CHAT);
    allow("MenuItem", "userPermissionsButton", PermissionVO::ROOM_ADMINISTRATION);
    allow("UserMenu", {}, PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN, {"controlUserBroadcasting"});
    allow("MenuItem", "roleButton", PermissionVO::ROOM_ADMINISTRATION);
    allow("RoleItem", {}, PermissionVO::ROOM_ADMINISTRATION);
    allow("MenuItem", "userslistUserInfoButton", PermissionVO::USER_INFO);
    allow("UsersListMenu", {}, PermissionVO::ROOM_ADMINISTRATION);
    AccessService::addStrategy(
        "ButtonWithIcon", "actions",
        new Rule({right(PermissionVO::ROOM_ADMINISTRATION), right(PermissionVO::USER_INFO),
                  right(PermissionVO::CHAT_OPEN_PRIVATE_CHAT)},
                 Rule::DISJUNCTION));
    allow("ButtonWithIcon", "usersListSettingsButton", PermissionVO::ROOM_ADMINISTRATION);
}

} // namespace palvant::userslist
