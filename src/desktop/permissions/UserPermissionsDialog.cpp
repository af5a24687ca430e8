#include "desktop/permissions/UserPermissionsDialog.h"

#include "lib/texts/Resource.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QCheckBox>
#include <QScrollArea>

namespace palvant::desktop {

static constexpr QSize usualSize{740, 930};

static std::vector<bool> valuesOf(const UserPermissionsDialog::Permissions &permissions) {
    std::vector<bool> values;
    for (const auto &permission : permissions)
        values.push_back(permission->value);
    return values;
}

UserPermissionsDialog::UserPermissionsDialog(const QString &userId, const Permissions &permissionsList)
    : RightsDialog("userRightsTitle", usualSize, "\"\""), m_userId(userId),
      m_permissionsList(permissionsList), m_rows(new QScrollArea), m_saved(valuesOf(permissionsList)) {
    m_rows->setFrameShape(QFrame::NoFrame);
    m_rows->viewport()->setAutoFillBackground(false);
    m_rows->setWidgetResizable(true);
    m_rows->setFocusPolicy(Qt::NoFocus);
    auto *editor = new QWidget;
    auto *column = new QVBoxLayout(editor);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(new Label("strong", ModelsFacade::getUserName(userId).simplified()));
    column->addWidget(m_rows, 1);
    setEditor(editor);
    connect(&Resource::i(), &Resource::textsChanged, this, &UserPermissionsDialog::createRows);
    createRows();
}

void UserPermissionsDialog::createRows() {
    QStringList groups;
    for (const auto &permission : m_permissionsList) {
        if (!groups.contains(permission->group))
            groups << permission->group;
    }
    auto *rows = new QWidget;
    auto *column = new QVBoxLayout(rows);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(0);
    for (const QString &group : groups) {
        auto *header = new Label("muted", labelOf(group));
        header->setContentsMargins(0, dp(theme::gap), 0, 0);
        column->addWidget(header);
        for (const auto &permission : m_permissionsList) {
            if (permission->group() != group)
                continue;
            auto *checkBox = new QCheckBox(labelOf(permission->name).replace('&', "&&"));
            checkBox->setChecked(permission->value);
            connect(checkBox, &QAbstractButton::toggled, this,
                    [permission](bool value) { permission->value = value; });
            column->addWidget(checkBox);
        }
    }
    column->addStretch();
    m_rows->setWidget(rows);
    rows->setAutoFillBackground(false);
}

void UserPermissionsDialog::save() {
    // Who has changed nothing must not undo what another host has changed meanwhile.
    const std::vector<bool> values = valuesOf(m_permissionsList);
    if (std::exchange(m_saved, values) != values)
        PVAPI::setUserPermissions(m_permissionsList, m_userId);
}

QString UserPermissionsDialog::ownLoss() const {
    const auto manage =
        permissions::findPermission(m_permissionsList, permissions::PermissionVO::ROOM_ADMINISTRATION);
    return m_userId == ModelsFacade::getOwnUserId() && manage && !manage->value ? "ownRight" : "";
}

} // namespace palvant::desktop
