#pragma once

#include "core/modules/BasicModel.h"
#include "lib/records/ObservableList.h"
#include "modules/permissions/model/UserPermissionsVO.h"

namespace palvant::permissions {

using RolePointer = std::shared_ptr<RoleVO>;

// The room's roles, and what the participant may do.
class PermissionsModel final : public BasicModel {
public:
    PermissionsModel();

    // A role that has come stays, and so does its record.
    ObservableList<RoleVO> rolesList;
    // The rights that access rules follow: the same records in every room.
    ObservableList<PermissionVO> ownPermissionList;

    PermissionPointer getOwnPermissionByName(const QString &name) const;
    RolePointer getRoleById(const QString &id) const;
    QStringList getRolesId() const;

    // The first rights of a room say all: those that they don't name are not given.
    void updateOwnPermissions(const std::vector<PermissionPointer> &permissions);
    void updateRoles(const std::vector<RolePointer> &roles);
    // Finds the first role that allows the same.
    void updateUserRole(UserPermissionsVO &user) const;

    void clearModel() override;

private:
    bool m_isNewRoom = true;
};

} // namespace palvant::permissions
