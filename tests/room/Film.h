#pragma once

#include "room/Projector.h"

namespace palvant::room {

// Plays the video of an area to everybody, as a server plays a file: the stream begins anew after each pause
// and each jump. The sun crosses the sky from the beginning to the end.
class Film final : public Projector {
    Q_OBJECT
public:
    // The clock tells the position in the video. Without a clock, it is the position of the room's area.
    Film(Room &room, const Area &video, Clock clock = {}, QObject *parent = nullptr);

private:
    void paint(QPainter &painter, double milliseconds) override;

    const int m_duration; // in seconds
};

} // namespace palvant::room
