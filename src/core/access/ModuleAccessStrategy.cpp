#include "core/access/ModuleAccessStrategy.h"

#include "core/modules/MainModule.h"
#include "lib/events/StaticDispatcher.h"

namespace palvant {

ModuleAccessStrategy::ModuleAccessStrategy(BasicModule *module) {
    setParent(module);
    StaticDispatcher::instance().subscribe(BasicEvent::MODULECHANGED, this,
                                           &ModuleAccessStrategy::moduleChanged);
}

void ModuleAccessStrategy::moduleChanged() {
    const auto &main = static_cast<const MainModule &>(MainModule::getInstance());
    setAccess(main.isSubmoduleEnabled(static_cast<const BasicModule *>(parent())->getName()));
}

} // namespace palvant
