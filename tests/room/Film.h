#pragma once

#include "room/Projector.h"

namespace palvant::room {

// Plays the video of an area to everybody, as a server does with a file, in a new stream after each pause and
// jump: the sun crosses the sky from the beginning to the end.
class Film final : public Projector {
    Q_OBJECT
public:
    // Where it is, unless the room's area says so.
    Film(Room &room, const Area &video, Clock clock = {}, QObject *parent = nullptr);

private:
    void paint(QPainter &painter, double milliseconds) override;

    const int m_duration; // in seconds
};

} // namespace palvant::room
