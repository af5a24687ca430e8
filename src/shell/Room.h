#pragma once

#include <QVariantMap>

namespace palvant::shell {

// Starts the modules of the room that these start parameters lead to.
void enterRoom(const QVariantMap &parameters);

// Ends all that is left of it, at once.
void leaveRoom();

} // namespace palvant::shell
