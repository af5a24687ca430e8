#pragma once

#include "core/modules/BasicModule.h"

namespace palvant {

// Stands above the room modules. It never loads.
class MainModule final : public Module<Controller<BasicModel>> {
public:
    MainModule();

    // Announces that the room's main view is set up.
    void init(const QVariantMap &params) override;
};

} // namespace palvant
