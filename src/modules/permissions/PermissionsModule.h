#pragma once

#include "core/modules/BasicModule.h"
#include "modules/permissions/PermissionsController.h"

namespace palvant::permissions {

class PermissionsModule final : public Module<PermissionsController> {
public:
    // Takes the model of the current discussion.
    explicit PermissionsModule(std::shared_ptr<PermissionsModel> model)
        : Module(std::make_unique<PermissionsController>(std::move(model))) {}
};

} // namespace palvant::permissions
