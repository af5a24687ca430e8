#include "modules/controlpanel/model/LayoutVO.h"

namespace palvant::controlpanel {

std::shared_ptr<LayoutVO> LayoutVO::clone() const {
    auto copy = std::make_shared<LayoutVO>();
    copy->update(*this);
    return copy;
}

void LayoutVO::update(const LayoutVO &other) {
    id = other.id;
    name = other.name;
    isSystem = other.isSystem;
    viewSettings = other.viewSettings;
}

void LayoutVO::write(ParamsReader &out) const {
    out.writeString(id);
    out.writeString(name);
    out.writeBoolean(isSystem);
    out.writeArray(*viewSettings());
}

void LayoutVO::read(ParamsReader &in) {
    id = in.readString();
    name = in.readString();
    isSystem = in.readBoolean();
    auto windows = std::make_shared<ViewSettingsList>();
    windows->append(in.readArray<ModuleViewSettingsVO>());
    viewSettings = windows;
}

} // namespace palvant::controlpanel
