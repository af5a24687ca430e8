#pragma once

#include "core/modules/BasicController.h"
#include "modules/permissions/PermissionsModel.h"

namespace palvant::permissions {

class PermissionsController final : public Controller<PermissionsModel> {
    Q_OBJECT

public:
    explicit PermissionsController(std::shared_ptr<PermissionsModel> model);

    void getData() override;

    // For a host: the server tells what somebody may do, or what the roles allow, and a dialog opens with it.
    void showUserPermissions(const QString &userId);
    void showRolesManagement();

    // What a host changes: the outcome arrives in the models.
    void setUserRole(const QString &userId, const QString &roleId);
    void setRolePermissions(const RoleVO &role);
    void setUserPermissions(const std::vector<PermissionPointer> &permissions, const QString &userId);

signals:
    void userPermissionsOpened(const QString &userId,
                               const std::vector<palvant::permissions::PermissionPointer> &permissions);
    void rolesManagementOpened(const std::vector<palvant::permissions::RolePointer> &roles);

private:
    void getRoles();
    void localeChanged();

    // What the server calls.
    void updateOwnPermissions(const QVariantList &permissions);
    void updateRoles(const QVariantList &roles);
};

} // namespace palvant::permissions
