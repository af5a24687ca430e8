#include "desktop/permissions/RoleCustomizationView.h"

#include "desktop/permissions/RightsDialog.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/Theme.h"

#include <QStandardItemModel>

namespace palvant::desktop {

static RoleCustomizationView::Roles copyOf(const RoleCustomizationView::Roles &roles) {
    RoleCustomizationView::Roles copies;
    for (const auto &role : roles)
        copies.push_back(role->clone());
    return copies;
}

static QStandardItem *checkBox(bool isChecked) {
    auto *item = new QStandardItem;
    item->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable);
    item->setCheckState(isChecked ? Qt::Checked : Qt::Unchecked);
    return item;
}

static QStandardItem *label(const QString &text) {
    auto *item = new QStandardItem(text);
    item->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable);
    return item;
}

RoleCustomizationView::RoleCustomizationView(const Roles &roles)
    : DataGrid({}), m_saved(roles), m_roles(copyOf(roles)) {
    setSortingEnabled(false);
    setSelectionBehavior(SelectItems);
    setAllColumnsShowFocus(false);
    connect(&Resource::i(), &Resource::textsChanged, this, &RoleCustomizationView::createView);
    createView();
}

void RoleCustomizationView::createView() {
    auto *matrix = new QStandardItemModel(this);
    QStringList titles(text("permissions", "columnRight"));
    QList<QStandardItem *> all{label(text("permissions", "allRights"))};
    for (const auto &role : m_roles) {
        titles << role->caption;
        all << checkBox(false);
    }
    matrix->setHorizontalHeaderLabels(titles);
    matrix->appendRow(all);
    delete std::exchange(m_matrix, matrix);
    QStringList groups;
    if (!m_roles.empty()) {
        for (const auto &permission : m_roles.back()->permissions) {
            if (!groups.contains(permission->group))
                groups << permission->group;
        }
    }
    for (const QString &group : groups)
        addGroup(group);
    connect(matrix, &QStandardItemModel::itemChanged, this, &RoleCustomizationView::itemChanged);
    setModel(matrix);
}

void RoleCustomizationView::addGroup(const QString &group) {
    auto *header = label(RightsDialog::labelOf(group));
    header->setForeground(theme::textMuted);
    m_matrix->appendRow(header);
    for (const auto &permission : m_roles.back()->permissions) {
        if (permission->group() != group)
            continue;
        QList<QStandardItem *> line{label(RightsDialog::labelOf(permission->name))};
        line.first()->setData(permission->name());
        for (const auto &role : m_roles) {
            const auto own = role->getPermissionByName(permission->name);
            line << (own ? checkBox(own->value) : label({}));
        }
        m_matrix->appendRow(line);
    }
}

void RoleCustomizationView::itemChanged(const QStandardItem *item) {
    if (item->column() == 0)
        return;
    const auto &role = m_roles[std::size_t(item->column() - 1)];
    const bool isChecked = item->checkState() == Qt::Checked;
    if (item->row() == 0) {
        for (const auto &permission : role->permissions)
            permission->value = isChecked;
        for (int row = 1; row < m_matrix->rowCount(); ++row) {
            QStandardItem *one = m_matrix->item(row, item->column());
            if (one && one->isCheckable())
                one->setCheckState(item->checkState());
        }
    } else if (const auto permission =
                   role->getPermissionByName(m_matrix->item(item->row())->data().toString())) {
        permission->value = isChecked;
    }
}

bool RoleCustomizationView::losesMeeting(const QString &roleId) const {
    const auto mayManage = [&](const Roles &roles) {
        const auto role = std::ranges::find_if(roles, [&](const auto &one) { return one->id() == roleId; });
        const auto manage =
            role == roles.end()
                ? nullptr
                : (*role)->getPermissionByName(permissions::PermissionVO::ROOM_ADMINISTRATION);
        return manage && manage->value;
    };
    return mayManage(m_saved) && !mayManage(m_roles);
}

void RoleCustomizationView::save() {
    Roles changed;
    for (std::size_t i = 0; i < m_roles.size(); ++i) {
        const auto hasChanged = [&](const auto &permission) {
            const auto before = m_saved[i]->getPermissionByName(permission->name);
            return !before || before->value() != permission->value();
        };
        if (std::ranges::any_of(m_roles[i]->permissions, hasChanged))
            changed.push_back(m_roles[i]);
    }
    // A role that loses the meeting may be the host's own. After that, the server would refuse the others.
    std::ranges::stable_partition(changed, [this](const auto &role) { return !losesMeeting(role->id); });
    for (const auto &role : changed)
        PVAPI::setRolePermissions(*role);
    m_saved = copyOf(m_roles);
    // The first row only switches all rights, and has no value of its own: it is cleared. The table isn't
    // made again, so the selection and the scroll position stay.
    const QSignalBlocker silent(m_matrix);
    for (int column = 1; column < m_matrix->columnCount(); ++column)
        m_matrix->item(0, column)->setCheckState(Qt::Unchecked);
    viewport()->update();
}

} // namespace palvant::desktop
