#include "desktop/permissions/PermissionManagementView.h"

#include "desktop/permissions/UsersRoleView.h"
#include "lib/texts/Resource.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/desktop/TabBarExtended.h"

#include <QStackedWidget>

namespace palvant::desktop {

static constexpr QSize usualSize{1340, 980};

PermissionManagementView::PermissionManagementView(const RoleCustomizationView::Roles &roles)
    : RightsDialog("rolesTitle", usualSize, "«»"), usersRoles(new UsersRoleView(roles)),
      rolesList(new RoleCustomizationView(roles)) {
    auto *tabs = new TabBarExtended({});
    tabs->setClosePolicy(TabBarExtended::CLOSE_NEVER);
    inEachLanguage(tabs, [=, this, users = tabs->addTab({}), rights = tabs->addTab({})] {
        tabs->setAccessibleName(text("permissions", "rolesTitle"));
        users->setLabel(text("permissions", "tabUsers"));
        rights->setLabel(text("permissions", "tabRoles"));
        usersRoles->setAccessibleName(users->text());
        rolesList->setAccessibleName(rights->text());
    });
    tabs->setSelectedIndex(0);
    auto *viewStack = new QStackedWidget;
    viewStack->addWidget(usersRoles);
    viewStack->addWidget(rolesList);
    connect(tabs, &TabBarExtended::changed, viewStack, &QStackedWidget::setCurrentIndex);
    auto *editor = new QWidget;
    auto *column = new QVBoxLayout(editor);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(tabs);
    column->addWidget(viewStack, 1);
    setEditor(editor);
}

// The host's own role comes last: after that, the server may refuse the other changes.
void PermissionManagementView::save() {
    usersRoles->saveOthers();
    rolesList->save();
    usersRoles->saveOwn();
}

QString PermissionManagementView::ownLoss() const {
    const QString self = ModelsFacade::getOwnUserId();
    return rolesList->losesMeeting(usersRoles->roleOf(self)) ? "roleRight"
           : usersRoles->hasNewRole(self)                    ? "ownRole"
                                                             : "";
}

} // namespace palvant::desktop
