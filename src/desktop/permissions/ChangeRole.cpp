#include "desktop/permissions/ChangeRole.h"

#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::desktop {

void changeRole(const QString &userId, const QString &roleId, const std::function<void()> &kept) {
    if (userId != ModelsFacade::getOwnUserId())
        return PVAPI::setUserRole(userId, roleId);
    AlertEX::show({.message = text("permissions", "ownRoleMessage"),
                   .title = text("permissions", "ownRoleTitle"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("permissions", "btnChangeRole"),
                   .cancelLabel = text("permissions", "btnCancel"),
                   .nextStep = AlertEX::CANCEL,
                   .okHandler = [=] { PVAPI::setUserRole(userId, roleId); },
                   .cancelHandler = kept});
}

} // namespace palvant::desktop
