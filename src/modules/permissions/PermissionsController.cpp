#include "modules/permissions/PermissionsController.h"

#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/texts/LocaleEX.h"

namespace palvant::permissions {

PermissionsController::PermissionsController(std::shared_ptr<PermissionsModel> model)
    : Controller(ModulesNames::PERMISSIONS, "org.zelvora.palvant.modules.permissions.PermissionsController",
                 std::move(model)) {
    callback("updateOwnPermissions", &PermissionsController::updateOwnPermissions);
    callback("updateRoles", &PermissionsController::updateRoles);
    StaticDispatcher::instance().subscribe(LocaleEvent::CHANGED, this, &PermissionsController::localeChanged);
}

void PermissionsController::getData() {
    getRoles();
    if (PlayerType::isOnline())
        requestRecords("getOwnPermissions", {}, [this](ParamsReader &in) {
            model()->updateOwnPermissions(in.readArray<PermissionVO>());
        });
    else
        model()->initializeComplete();
}

void PermissionsController::getRoles() {
    requestRecords("getRoles", {},
                   [this](ParamsReader &in) { model()->updateRoles(in.readArray<RoleVO>()); });
}

// The server sends the names of the roles in the participant's language, so they are asked for again.
void PermissionsController::localeChanged() {
    if (model()->initialized)
        getRoles();
}

void PermissionsController::showUserPermissions(const QString &userId) {
    requestRecords("getUserPermissions", {userId}, [this, userId](ParamsReader &in) {
        emit userPermissionsOpened(userId, in.readArray<PermissionVO>());
    });
}

void PermissionsController::showRolesManagement() {
    requestRecords("getRolesWithPermissions", {},
                   [this](ParamsReader &in) { emit rolesManagementOpened(in.readArray<RoleVO>()); });
}

void PermissionsController::setUserRole(const QString &userId, const QString &roleId) {
    if (!userId.isEmpty() && !roleId.isEmpty())
        remoteCall("setUserRole", {userId, roleId});
}

void PermissionsController::setRolePermissions(const RoleVO &role) {
    remoteCall("setRolePermissions", {role.id(), toArgument(role.permissions)});
}

void PermissionsController::setUserPermissions(const std::vector<PermissionPointer> &permissions,
                                               const QString &userId) {
    remoteCall("setUserPermissions", {userId, toArgument(permissions)});
}

void PermissionsController::updateOwnPermissions(const QVariantList &permissions) {
    model()->updateOwnPermissions(ParamsReader(permissions).readArray<PermissionVO>());
}

void PermissionsController::updateRoles(const QVariantList &roles) {
    model()->updateRoles(ParamsReader(roles).readArray<RoleVO>());
}

} // namespace palvant::permissions
