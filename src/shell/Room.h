#pragma once

#include <QVariantMap>

namespace palvant {
class ConnectionEvent;
}

namespace palvant::shell {

// Starts the modules for the room with these start parameters.
void enterRoom(const QVariantMap &parameters);

// Closes the connection and all dialogs, and clears the modules. All this is done when the function returns.
void leaveRoom();

// Returns why the meeting is over for the participant. The bundle "controlpanel" has the texts "header_..."
// and "mess_..." for each reason. Returns an empty text if this wasn't the room's connection, or if the
// sign-in was refused: then the participant has been told already.
QString endedBy(const ConnectionEvent &event);

} // namespace palvant::shell
