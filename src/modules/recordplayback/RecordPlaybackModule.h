#pragma once

#include "core/modules/BasicModule.h"
#include "modules/recordplayback/RecordPlaybackController.h"

namespace palvant::recordplayback {

class RecordPlaybackModule final : public Module<RecordPlaybackController> {
public:
    RecordPlaybackModule() : Module(std::make_unique<RecordPlaybackController>()) {}
};

} // namespace palvant::recordplayback
