#pragma once

#include "lib/records/Columns.h"
#include "modules/permissions/model/RoleVO.h"
#include "modules/userslist/model/UserVO.h"
#include "platform/widgets/desktop/DataGrid.h"

namespace palvant::desktop {

// A table with a row for each participant and a column for each role. A click or the space bar in a cell
// gives the participant that role. The table changes only copies of the participants.
class UsersRoleView final : public DataGrid {
    Q_OBJECT

public:
    using Roles = std::vector<std::shared_ptr<permissions::RoleVO>>;
    explicit UsersRoleView(const Roles &roles);

    // The role that the participant has here, and whether the host has just chosen it.
    QString roleOf(const QString &userId) const;
    bool hasNewRole(const QString &userId) const;

    // These send what the host has changed since the last time: the roles of the others, and the host's own.
    void saveOthers();
    void saveOwn();

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    class Cell;

    void createColumns(const Roles &roles);
    void choose(const QModelIndex &index);
    void save(const QString &userId);

    const QStringList m_roles; // the ids, in the order of their columns
    ObservableList<userslist::UserVO> m_users;
    Columns<userslist::UserVO> *m_columns = nullptr;
    QHash<QString, QString> m_rolesBefore; // of the participants whose role was changed here
};

} // namespace palvant::desktop
