#pragma once

#include "room/Module.h"

namespace palvant::room {

// The recording of the room: here only its switch.
class Recording : public Module {
public:
    explicit Recording(Room &room);

private:
    void setClientStreamInfo(Client &client, const QString &stream, bool audio, bool video);
};

} // namespace palvant::room
