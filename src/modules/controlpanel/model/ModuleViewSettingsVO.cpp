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

void ModuleViewSettingsVO::updateParam(const ModuleViewSettingsVO &other) {
    name = other.name;
    hidden = other.hidden;
    uid = other.uid;
    modelId = other.modelId;
    xPercent = other.xPercent;
    yPercent = other.yPercent;
    widthPercent = other.widthPercent;
    heightPercent = other.heightPercent;
    isMaximized = other.isMaximized;
    creationDate = other.creationDate;
}

void ModuleViewSettingsVO::write(ParamsReader &out) const {
    out.writeString(name);
    out.writeBoolean(hidden);
    out.writeString(uid);
    out.writeString(modelId);
    out.writeNumber(xPercent);
    out.writeNumber(yPercent);
    out.writeNumber(widthPercent);
    out.writeNumber(heightPercent);
    out.writeBoolean(isMaximized);
    out.writeString(creationDate);
}

void ModuleViewSettingsVO::read(ParamsReader &in) {
    name = in.readString();
    hidden = in.readBoolean();
    uid = in.readString();
    modelId = in.readString();
    xPercent = in.readNumber();
    yPercent = in.readNumber();
    widthPercent = in.readNumber();
    heightPercent = in.readNumber();
    isMaximized = in.readBoolean();
    creationDate = in.readString();
}

} // namespace palvant::controlpanel
