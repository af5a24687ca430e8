#pragma once

#include "core/modules/BasicModule.h"
#include "modules/resources/ResourceController.h"

namespace palvant::resources {

class ResourceModule final : public Module<ResourceController> {
public:
    ResourceModule() : Module(std::make_unique<ResourceController>()) {}
};

} // namespace palvant::resources
