#pragma once

#include "lib/records/ObservableList.h"
#include "modules/permissions/model/RoleVO.h"

namespace palvant {

namespace PVAPI {

// Open the dialogs in which a host gives and takes rights.
void showUserPermissions(const QString &userId);
void showRolesManagement();
void setUserRole(const QString &userId, const QString &roleId);
void setRolePermissions(const permissions::RoleVO &role);
void setUserPermissions(const std::vector<permissions::PermissionPointer> &permissions,
                        const QString &userId);
ObservableList<permissions::RoleVO> &getRoles();
QStringList getRolesId();

} // namespace PVAPI

namespace ModelsFacade {

// The record stays the same in every room. Returns a null pointer if there is no right of this name.
permissions::PermissionPointer getOwnPermissionByName(const QString &name);
ObservableList<permissions::RoleVO> &getRolesList();
std::shared_ptr<permissions::RoleVO> getRoleById(const QString &id);

} // namespace ModelsFacade

} // namespace palvant
