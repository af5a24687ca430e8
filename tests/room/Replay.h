#pragma once

#include "room/Film.h"
#include "room/Performer.h"

namespace palvant::room {

// Replaces the room by a recording: three minutes with the company, which the server replays with sound and
// picture.
class Replay {
public:
    explicit Replay(Room &room);

private:
    std::vector<std::unique_ptr<Projector>> m_streams;
};

} // namespace palvant::room
