#pragma once

#include "core/modules/BasicModule.h"
#include "modules/authorization/AuthorizationController.h"

namespace palvant::authorization {

class AuthorizationModule final : public Module<AuthorizationController> {
public:
    AuthorizationModule() : Module(std::make_unique<AuthorizationController>()) {}
};

} // namespace palvant::authorization
