#pragma once

#include "core/modules/BasicModule.h"
#include "modules/controlpanel/ControlPanelController.h"

namespace palvant::controlpanel {

// Must be made before the modules that work on the discussion, since its model owns the discussion.
class ControlPanelModule final : public Module<ControlPanelController> {
public:
    ControlPanelModule() : Module(std::make_unique<ControlPanelController>()) {}
};

} // namespace palvant::controlpanel
