#include "modules/permissions/PermissionsFacade.h"

#include "modules/permissions/PermissionsModule.h"

namespace palvant {

using namespace permissions;

static PermissionsController &controller() {
    return *PermissionsModule::getInstance().controller();
}

static PermissionsModel &model() {
    return *PermissionsModule::getInstance().model();
}

void PVAPI::showUserPermissions(const QString &userId) {
    controller().showUserPermissions(userId);
}

void PVAPI::showRolesManagement() {
    controller().showRolesManagement();
}

void PVAPI::setUserRole(const QString &userId, const QString &roleId) {
    controller().setUserRole(userId, roleId);
}

void PVAPI::setRolePermissions(const RoleVO &role) {
    controller().setRolePermissions(role);
}

void PVAPI::setUserPermissions(const std::vector<PermissionPointer> &permissions, const QString &userId) {
    controller().setUserPermissions(permissions, userId);
}

ObservableList<RoleVO> &PVAPI::getRoles() {
    return model().rolesList;
}

QStringList PVAPI::getRolesId() {
    return model().getRolesId();
}

PermissionPointer ModelsFacade::getOwnPermissionByName(const QString &name) {
    return model().getOwnPermissionByName(name);
}

ObservableList<RoleVO> &ModelsFacade::getRolesList() {
    return model().rolesList;
}

RolePointer ModelsFacade::getRoleById(const QString &id) {
    return model().getRoleById(id);
}

} // namespace palvant
