#pragma once

#include "core/modules/BasicModule.h"
#include "modules/polls/PollsController.h"

namespace palvant::polls {

class PollsModule final : public Module<PollsController> {
public:
    PollsModule() : Module(std::make_unique<PollsController>()) {}
};

} // namespace palvant::polls
