#include "desktop/permissions/UserPermissionsDialog.h"

#include "lib/popups/AlertEX.h"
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

UserPermissionsDialog::UserPermissionsDialog(const QString &userId, const Permissions &permissionsList)
    : RightsDialog("userRightsTitle", usualSize, "\"\""), m_userId(userId),
      m_permissionsList(permissionsList), m_rows(new QScrollArea) {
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
    PVAPI::setUserPermissions(m_permissionsList, m_userId);
}

// Hosts who take the meeting out of their own hands can't take it back.
void UserPermissionsDialog::confirm(const std::function<void()> &send) {
    const auto givesUp = [](const auto &permission) {
        return permission->name() == permissions::PermissionVO::ROOM_ADMINISTRATION && !permission->value();
    };
    if (m_userId != ModelsFacade::getOwnUserId() || std::ranges::none_of(m_permissionsList, givesUp))
        return send();
    AlertEX::show({.message = text("permissions", "ownRightMessage"),
                   .title = text("permissions", "ownRightTitle"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("permissions", "btnGiveUp"),
                   .cancelLabel = text("permissions", "btnCancel"),
                   .nextStep = AlertEX::CANCEL,
                   .okHandler = [send, self = QPointer(this)] {
                       if (self)
                           send();
                   }});
}

} // namespace palvant::desktop
