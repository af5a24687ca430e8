#include "modules/polls/PollsModule.h"

#include "modules/permissions/AccessRules.h"

namespace palvant::polls {

void PollsModule::viewsRegister() {
    for (const char *view : {"PollView", "PollsView", "PollVariantBasicItemRenderer"})
        permissions::allow(view, {}, {permissions::PermissionVO::ROOM_ADMINISTRATION}, {"adminRights"});
}

} // namespace palvant::polls
