#pragma once

#include "core/modules/BasicModule.h"
#include "modules/conference/ConferenceController.h"

namespace palvant::conference {

class ConferenceModule final : public Module<ConferenceController> {
public:
    // The model is the one of the current discussion.
    explicit ConferenceModule(std::shared_ptr<ConferenceModel> model)
        : Module(std::make_unique<ConferenceController>(std::move(model))) {}
};

} // namespace palvant::conference
