#include "modules/permissions/PermissionsModule.h"

#include "modules/permissions/AccessRules.h"

namespace palvant::permissions {

void PermissionsModule::viewsRegister() {
    for (const char *dialog : {"UserPermissionsDialog", "PermissionManagementView"})
        allow(dialog, {}, {PermissionVO::ROOM_ADMINISTRATION});
}

} // namespace palvant::permissions
