#pragma once

#include "core/modules/BasicModule.h"
#include "modules/share/ShareController.h"

namespace palvant::share {

class ShareModule final : public Module<ShareController> {
public:
    // With the current discussion's model.
    explicit ShareModule(std::shared_ptr<ShareModel> model)
        : Module(std::make_unique<ShareController>(std::move(model))) {}
};

} // namespace palvant::share
