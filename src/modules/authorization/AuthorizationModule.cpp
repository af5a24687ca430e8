#include "modules/authorization/AuthorizationModule.h"

#include "core/access/AccessService.h"
#include "core/access/ExtendedAccessStrategy.h"
#include "core/access/ModuleAccessStrategy.h"

namespace palvant::authorization {

// The web client's form for guests.
void AuthorizationModule::viewsRegister() {
    const QString views = "org.zelvora.palvant.modules.authorization.views.";
    AccessService::addStrategy(views + "AuthorizationView", new ModuleAccessStrategy(this));
    AccessService::addStrategy(
        views + "LoginView", "loginPanel",
        new ExtendedAccessStrategy({ParametersObject(model(), {"needLogin", "canConnect"})}));
}

} // namespace palvant::authorization
