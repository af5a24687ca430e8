#pragma once

#include <QVariantMap>

namespace palvant {
class ConnectionEvent;
}

namespace palvant::shell {

// Starts the modules of the room that these start parameters lead to.
void enterRoom(const QVariantMap &parameters);

// Ends all that is left of it, at once.
void leaveRoom();

// Why the meeting is over for the participant: the control panel has the texts "header_..." and "mess_..." for
// it. Empty when another connection has closed, or after a refused sign-in, which has said why.
QString endedBy(const ConnectionEvent &event);

} // namespace palvant::shell
