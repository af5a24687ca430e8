#pragma once

#include "core/connection/ConnectionInfo.h"

namespace palvant {

class ConnectionEvent;

namespace PVAPI {

// The server has refused the last sign-in. The participant has been told so.
bool authorizationWasError();

} // namespace PVAPI

namespace ModelsFacade {

ConnectionInfo getConnectionInfo();
// Whether the notice is about the connection that the last sign-in has opened, for the room that the
// participant has not left since.
bool isOfThisRoom(const ConnectionEvent &event);

} // namespace ModelsFacade

} // namespace palvant
