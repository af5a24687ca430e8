#pragma once

#include "core/modules/BasicModule.h"
#include "modules/files/ResourceController.h"

namespace palvant::files {

class ResourceModule final : public Module<ResourceController> {
public:
    ResourceModule() : Module(std::make_unique<ResourceController>()) {}

private:
    void viewsRegister() override;
};

} // namespace palvant::files
