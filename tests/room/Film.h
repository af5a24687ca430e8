#pragma once

#include "platform/media/VideoEncoder.h"
#include "room/Room.h"

#include <QTimer>

namespace palvant::room {

// Plays the video of an area to everybody, as a server does with a file, in a new stream after each pause and
// jump: the sun crosses the sky from the beginning to the end.
class Film : public QObject {
    Q_OBJECT
public:
    Film(Room &room, const QString &areaId, QObject *parent = nullptr);

private:
    void show();

    Room &m_room;
    const QString m_areaId;
    QElapsedTimer m_time;
    QTimer m_timer;
    media::VideoEncoder m_encoder;
    std::optional<int> m_begin; // where in the video the stream began
};

} // namespace palvant::room
