#include "desktop/userslist/RoleItem.h"

#include "desktop/permissions/OwnLoss.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/desktop/Menus.h"

#include <QActionGroup>

namespace palvant::desktop {

RoleItem::RoleItem(const QString &userId, QWidget *parent)
    : QMenu(text("menu", "role"), parent), m_userId(userId) {
    connect(this, &QMenu::aboutToShow, this, &RoleItem::fill);
    permissions::allow(menuAction(), {permissions::PermissionVO::ROOM_ADMINISTRATION});
}

void RoleItem::fill() {
    clear();
    const auto user = ModelsFacade::getUserById(m_userId);
    auto *group = new QActionGroup(this);
    const auto add = [&](const QString &caption, const QString &roleId) {
        const auto give = [id = m_userId, roleId] { PVAPI::setUserRole(id, roleId); };
        QAction *entry = addAction(plainLabel(caption), this, [user, roleId, give] {
            if (user->role() == roleId)
                return;
            if (user->id() == ModelsFacade::getOwnUserId())
                confirmOwnLoss("ownRole", give);
            else
                give();
        });
        entry->setCheckable(true);
        entry->setChecked(user && user->role() == roleId);
        entry->setEnabled(user && !roleId.isEmpty());
        group->addAction(entry);
    };
    for (const auto &role : ModelsFacade::getRolesList())
        add(role->caption, role->id);
    add(text("permissions", "individual_role"), {});
}

} // namespace palvant::desktop
