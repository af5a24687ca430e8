#include "modules/controlpanel/model/ModuleViewSettingsVO.h"

#include "core/modules/ApplicationModulesConfig.h"

namespace palvant::controlpanel {

bool ModuleViewSettingsVO::enabled() const {
    const ModuleSettings *module = ApplicationModulesConfig::getConfigByView(name);
    return module && module->enabled;
}

QString ModuleViewSettingsVO::iconStyle() const {
    const ModuleSettings *module = ApplicationModulesConfig::getConfigByView(name);
    return module ? module->iconStyleName : QString();
}

} // namespace palvant::controlpanel
