#include "modules/permissions/PermissionsModule.h"

#include "core/access/AccessService.h"
#include "core/access/ExtendedAccessStrategy.h"

namespace palvant::permissions {

void PermissionsModule::viewsRegister() {
    const auto right = model()->getOwnPermissionByName(PermissionVO::ROOM_ADMINISTRATION);
    for (const char *dialog : {"UserPermissionsDialog", "PermissionManagementView"})
        AccessService::addStrategy(dialog, new ExtendedAccessStrategy({right}));
}

} // namespace palvant::permissions
