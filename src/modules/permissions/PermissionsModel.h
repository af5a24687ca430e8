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

    // As long as the participant is in the room, a role and its record are never removed, only updated.
    ObservableList<RoleVO> rolesList;
    // The participant's own rights. Their records stay the same in every room.
    ObservableList<PermissionVO> ownPermissionList;

    PermissionPointer getOwnPermissionByName(const QString &name) const;
    RolePointer getRoleById(const QString &id) const;
    QStringList getRolesId() const;

    // Changes only the rights in the list.
    void updateOwnPermissions(const std::vector<PermissionPointer> &permissions);
    void updateRoles(const std::vector<RolePointer> &roles);
    // Sets the user's role to the first one that allows exactly what the user may do, else to an empty id.
    void updateUserRole(UserPermissionsVO &user) const;

    void clearModel() override;
};

} // namespace palvant::permissions
