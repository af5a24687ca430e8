#pragma once

#include <QVariantMap>

#include <functional>

namespace palvant {
class ConnectionEvent;
}

namespace palvant::shell {

// Starts the modules for the room with these start parameters.
void enterRoom(const QVariantMap &parameters);

// Closes the connection and all dialogs, and clears the modules. All this is done when the function returns.
void leaveRoom();

// Whether the participant takes part in a meeting now. In a replay, nobody does.
bool isInMeeting();

// The text "controlpanel" with this key, as the message of a question. If the room is being recorded, it also
// tells a host that the recording goes on.
QString questionBeforeLeaving(const QString &key = "messLeaveConference");
// Asks the participant whether to leave the meeting, and calls the function if they want to.
void askToLeave(const std::function<void()> &leave);

// Returns why the meeting is over for the participant. The bundle "controlpanel" has the texts "header_..."
// and "mess_..." for each reason. Returns an empty text if this wasn't the room's connection, or if the
// sign-in was refused: then the participant has been told already.
QString endedBy(const ConnectionEvent &event);

} // namespace palvant::shell
