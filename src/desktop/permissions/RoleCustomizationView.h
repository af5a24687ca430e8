#pragma once

#include "modules/permissions/model/RoleVO.h"
#include "platform/widgets/desktop/DataGrid.h"

class QStandardItem;
class QStandardItemModel;

namespace palvant::desktop {

// A table of what each role allows, with a row for each right and a column for each role. The first row
// switches all rights of a role at once. The table changes only copies of the roles.
class RoleCustomizationView final : public DataGrid {
    Q_OBJECT

public:
    using Roles = std::vector<std::shared_ptr<permissions::RoleVO>>;

    explicit RoleCustomizationView(const Roles &roles);

    // Whether the host takes "Manage the meeting" from this role.
    bool losesMeeting(const QString &roleId) const;
    // Sends the roles that have changed since the last time.
    void save();

private:
    void createView();
    void addGroup(const QString &group);
    void itemChanged(const QStandardItem *item);

    Roles m_saved;
    Roles m_roles;
    QStandardItemModel *m_matrix = nullptr;
};

} // namespace palvant::desktop
