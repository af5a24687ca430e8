#pragma once

#include "core/modules/BasicModule.h"
#include "modules/record/RecordController.h"

namespace palvant::record {

class RecordModule final : public Module<RecordController> {
public:
    RecordModule() : Module(std::make_unique<RecordController>()) {}
};

} // namespace palvant::record
