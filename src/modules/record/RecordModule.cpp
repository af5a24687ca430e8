#include "modules/record/RecordModule.h"

#include "core/access/AccessService.h"
#include "core/access/ExtendedAccessStrategy.h"

namespace palvant::record {

void RecordModule::viewsRegister() {
    AccessService::addStrategy("ControlPanelView", new ExtendedAccessStrategy({{model(), {"web"}}}));
}

} // namespace palvant::record
