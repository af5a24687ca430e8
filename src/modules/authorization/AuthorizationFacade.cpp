#include "modules/authorization/AuthorizationFacade.h"

#include "modules/authorization/AuthorizationModule.h"

namespace palvant {

using authorization::AuthorizationModule;

bool PVAPI::authorizationWasError() {
    return AuthorizationModule::getInstance().model()->wasError;
}

ConnectionInfo ModelsFacade::getConnectionInfo() {
    return AuthorizationModule::getInstance().model()->getConnectionInfo();
}

bool ModelsFacade::isOfThisRoom(const ConnectionEvent &event) {
    return AuthorizationModule::getInstance().controller()->isOfThisRoom(event);
}

} // namespace palvant
