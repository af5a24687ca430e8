#pragma once

#include "platform/media/Microphone.h"
#include "platform/media/VideoEncoder.h"
#include "room/Room.h"

#include <QTimer>

namespace palvant::room {

// Broadcasts for somebody whom the room plays: a face that moves, and the tone of the test microphone.
class Performer : public QObject {
    Q_OBJECT
public:
    Performer(Room &room, const QString &userId, const QImage &face, bool isHeard = true,
              QObject *parent = nullptr);
    ~Performer() override;

private:
    void show();

    Room &m_room;
    const QString m_userId;
    const QImage m_face;
    QElapsedTimer m_time;
    QTimer m_timer;
    media::VideoEncoder m_encoder;
    media::Microphone m_microphone;
    std::shared_ptr<void> m_use;
};

} // namespace palvant::room
