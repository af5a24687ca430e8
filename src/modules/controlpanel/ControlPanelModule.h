#pragma once

#include "core/modules/BasicModule.h"
#include "modules/controlpanel/ControlPanelController.h"

namespace palvant::controlpanel {

// Made before the modules that work on the discussion: its model has it.
class ControlPanelModule final : public Module<ControlPanelController> {
public:
    ControlPanelModule() : Module(std::make_unique<ControlPanelController>()) {}
};

} // namespace palvant::controlpanel
