#pragma once

#include "core/connection/ConnectionInfo.h"

namespace palvant {

class ConnectionEvent;

namespace PVAPI {

// Whether the server has refused the last sign-in. If so, the participant has been told.
bool authorizationWasError();

} // namespace PVAPI

namespace ModelsFacade {

ConnectionInfo getConnectionInfo();
// See AuthorizationController::isOfThisRoom.
bool isOfThisRoom(const ConnectionEvent &event);

} // namespace ModelsFacade

} // namespace palvant
