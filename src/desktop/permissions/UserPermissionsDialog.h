#pragma once

#include "desktop/permissions/RightsDialog.h"
#include "modules/permissions/model/PermissionVO.h"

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
    void confirm(const std::function<void()> &send) override;
    void createRows();

    const QString m_userId;
    const Permissions m_permissionsList;
    QScrollArea *const m_rows;
};

} // namespace palvant::desktop
