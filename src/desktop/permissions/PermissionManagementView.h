#pragma once

#include "desktop/permissions/RightsDialog.h"
#include "desktop/permissions/RoleCustomizationView.h"

namespace palvant::desktop {

class UsersRoleView;

// A dialog with two pages: which role each participant has, and what each role allows.
class PermissionManagementView final : public RightsDialog {
    Q_OBJECT

public:
    explicit PermissionManagementView(const RoleCustomizationView::Roles &roles);

private:
    void save() override;
    QString ownLoss() const override;

    UsersRoleView *const usersRoles;
    RoleCustomizationView *const rolesList;
};

} // namespace palvant::desktop
