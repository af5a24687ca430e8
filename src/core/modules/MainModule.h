#pragma once

#include "core/modules/BasicModule.h"

namespace palvant {

// Represents the main view of the room. It has no data to load.
class MainModule final : public Module<Controller<BasicModel>> {
public:
    MainModule();

    // Sends the event that tells that the main view of the room is ready.
    void init(const QVariantMap &params) override;
};

} // namespace palvant
