#pragma once

#include "lib/records/Columns.h"
#include "modules/permissions/model/RoleVO.h"
#include "modules/userslist/model/UserVO.h"
#include "platform/widgets/desktop/DataGrid.h"

namespace palvant::desktop {

// Participants and roles: a mark shows who has which, and is set by a click or
// the space bar. It works on copies.
class UsersRoleView final : public DataGrid {
    Q_OBJECT

public:
    using Roles = std::vector<std::shared_ptr<permissions::RoleVO>>;
    explicit UsersRoleView(const Roles &roles);

    // Sends the roles that the host has changed since the last time.
    void save();

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    class Cell;

    void createColumns(const Roles &roles);
    void choose(const QModelIndex &index);

    const QStringList m_roles; // the ids, in the order of their columns
    ObservableList<userslist::UserVO> m_users;
    Columns<userslist::UserVO> *m_columns = nullptr;
    QHash<QString, QString> m_changed; // the role that somebody had before
};

} // namespace palvant::desktop
