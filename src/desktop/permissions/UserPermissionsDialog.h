#pragma once

#include "desktop/permissions/RightsDialog.h"
#include "modules/permissions/model/RoleVO.h"

class QScrollArea;

namespace palvant::desktop {

// A check box for each right of one participant, in groups.
class UserPermissionsDialog final : public RightsDialog {
    Q_OBJECT

public:
    using Permissions = std::vector<std::shared_ptr<permissions::PermissionVO>>;

    // The dialog changes the records in the list.
    UserPermissionsDialog(const QString &userId, const Permissions &permissionsList);

private:
    void save() override;
    QString ownLoss() const override;
    void createRows();

    const QString m_userId;
    const Permissions m_permissionsList;
    QScrollArea *const m_rows;
    std::vector<bool> m_saved; // the values that the server knows
};

} // namespace palvant::desktop
