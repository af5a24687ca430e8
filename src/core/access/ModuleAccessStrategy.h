#pragma once

#include "core/access/BasicAccessStrategy.h"

namespace palvant {

class BasicModule;

// A rule that asks whether a module is switched on as a part of the main module. Ends with the module.
class ModuleAccessStrategy final : public BasicAccessStrategy {
public:
    explicit ModuleAccessStrategy(BasicModule *module);

private:
    void moduleChanged();
};

} // namespace palvant
