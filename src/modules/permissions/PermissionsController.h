#pragma once

#include "core/modules/BasicController.h"
#include "modules/permissions/PermissionsModel.h"

namespace palvant::permissions {

class PermissionsController final : public Controller<PermissionsModel> {
    Q_OBJECT

public:
    explicit PermissionsController(std::shared_ptr<PermissionsModel> model);

    void getData() override;

    // For a host: asks the server what a participant may do, or what the roles allow. When the answer is
    // here, one of the signals below opens a dialog with it.
    void showUserPermissions(const QString &userId);
    void showRolesManagement();

    // For a host. The models change only when the server has sent the change back.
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

    // The server calls these.
    void updateOwnPermissions(const QVariantList &permissions);
    void updateRoles(const QVariantList &roles);
};

} // namespace palvant::permissions
