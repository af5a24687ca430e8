#include "desktop/permissions/UsersRoleView.h"

#include "desktop/userslist/UserCell.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QHeaderView>

namespace palvant::desktop {

using userslist::UserVO;

static const QList<UserCell::Kind> fixedColumns{UserCell::Name, UserCell::Devices, UserCell::Hand,
                                                UserCell::Emotion};
static constexpr int greatestRoleWidth = 260;

// Paints the fixed columns, then a column for each role, and last the one for participants who have rights of
// their own instead of a role.
class UsersRoleView::Cell final : public UserCell {
public:
    Cell(const QStringList &roles, QObject *parent) : UserCell(fixedColumns, parent), m_roles(roles) {}

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        UserCell::paint(painter, option, index);
        const qsizetype column = index.column() - fixedColumns.size();
        if (column < 0)
            return;
        const QStyle &style = *option.widget->style();
        const int side = style.pixelMetric(QStyle::PM_ExclusiveIndicatorWidth);
        QStyleOption mark;
        mark.rect = QStyle::alignedRect(option.direction, Qt::AlignCenter, {side, side}, option.rect);
        mark.palette = option.palette;
        const bool canBeChosen = column < m_roles.size();
        const bool isChosen = userAt(index)->role() == m_roles.value(column, "");
        mark.state = isChosen ? QStyle::State_On : QStyle::State_Off;
        if (canBeChosen)
            mark.state |= QStyle::State_Enabled;
        painter->save();
        painter->setOpacity(canBeChosen ? 1 : theme::disabledOpacity);
        style.drawPrimitive(QStyle::PE_IndicatorRadioButton, &mark, painter, option.widget);
        painter->restore();
    }

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override {
        UserCell::initStyleOption(option, index);
        if (index.column() >= fixedColumns.size())
            option->text.clear();
    }

private:
    const QStringList m_roles;
};

static QStringList idsOf(const std::vector<std::shared_ptr<permissions::RoleVO>> &roles) {
    QStringList ids;
    for (const auto &role : roles)
        ids << role->id;
    return ids;
}

UsersRoleView::UsersRoleView(const Roles &roles) : DataGrid({}), m_roles(idsOf(roles)) {
    std::vector<std::shared_ptr<UserVO>> users;
    for (const auto &user : ModelsFacade::getUsersList())
        users.push_back(user->clone());
    m_users.assign(users);
    setItemDelegate(new Cell(m_roles, this));
    setSelectionBehavior(SelectItems);
    setAllColumnsShowFocus(false);
    header()->setMinimumSectionSize(UserCell::widthOf(UserCell::Hand));
    inEachLanguage(this, [this, roles] { createColumns(roles); });
    connect(this, &QAbstractItemView::clicked, this, &UsersRoleView::choose);
}

void UsersRoleView::createColumns(const Roles &roles) {
    auto *columns = new Columns<UserVO>(m_users, this);
    columns->setDynamicSortFilter(false); // a participant who gets another role stays in the same row
    for (const UserCell::Kind kind : fixedColumns)
        UserCell::addColumn(*columns, kind);
    const auto addRole = [columns](const QString &caption, const QString &id) {
        columns->add(caption,
                     [caption, id](const UserVO &user) { return user.role() == id ? caption : QString(); });
    };
    for (const auto &role : roles)
        addRole(role->caption, role->id);
    addRole(text("permissions", "individual_role"), "");

    setModel(columns);
    delete std::exchange(m_columns, columns);
    for (int column = 1; column < columns->columnCount(); ++column)
        header()->resizeSection(column, column < fixedColumns.size()
                                            ? UserCell::widthOf(fixedColumns[column])
                                            : std::min(header()->sectionSize(column), dp(greatestRoleWidth)));
}

void UsersRoleView::keyPressEvent(QKeyEvent *event) {
    if (event->key() == Qt::Key_Space)
        choose(currentIndex());
    else
        DataGrid::keyPressEvent(event);
}

void UsersRoleView::choose(const QModelIndex &index) {
    const qsizetype column = index.column() - fixedColumns.size();
    const auto user = m_columns->at(index);
    if (!user || column < 0 || column >= m_roles.size())
        return;
    if (!m_rolesBefore.contains(user->id))
        m_rolesBefore[user->id] = user->role;
    user->role = m_roles[column];
}

QString UsersRoleView::roleOf(const QString &userId) const {
    const auto user = m_users.find([&](const UserVO &one) { return one.id() == userId; });
    return user ? user->role : QString();
}

bool UsersRoleView::hasNewRole(const QString &userId) const {
    const auto before = m_rolesBefore.constFind(userId);
    return before != m_rolesBefore.constEnd() && *before != roleOf(userId);
}

void UsersRoleView::saveOthers() {
    for (const auto &user : m_users) {
        if (user->id() != ModelsFacade::getOwnUserId())
            save(user->id);
    }
}

void UsersRoleView::saveOwn() {
    save(ModelsFacade::getOwnUserId());
}

void UsersRoleView::save(const QString &userId) {
    if (hasNewRole(userId))
        PVAPI::setUserRole(userId, roleOf(userId));
    m_rolesBefore.remove(userId);
}

} // namespace palvant::desktop
