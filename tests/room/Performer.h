#pragma once

#include "platform/media/Microphone.h"
#include "platform/media/VideoEncoder.h"
#include "room/Room.h"

#include <QTimer>

namespace palvant::room {

// Broadcasts for somebody whom the room plays: a face that moves, and the tone of the test microphone. While
// its clock stands, only who comes anew gets a picture.
class Performer : public QObject {
    Q_OBJECT
public:
    using Clock = std::function<double()>; // milliseconds

    Performer(Room &room, const QString &userId, const QImage &face, bool isHeard = true, Clock clock = {},
              QObject *parent = nullptr);
    ~Performer() override;

private:
    void show();

    Room &m_room;
    const QString m_userId;
    const QString m_stream = "stream$" + m_userId;
    const QImage m_face;
    QElapsedTimer m_sinceBegin;
    const Clock m_clock;
    double m_time = -1; // of the latest picture
    std::size_t m_players = 0;
    QTimer m_timer;
    media::VideoEncoder m_encoder;
    media::Microphone m_microphone;
    std::shared_ptr<void> m_use;
};

} // namespace palvant::room
