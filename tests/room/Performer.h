#pragma once

#include "platform/media/Microphone.h"
#include "room/Projector.h"

namespace palvant::room {

// Broadcasts for a participant whom the room plays: a face that moves, and the tone of the test microphone.
class Performer final : public Projector {
    Q_OBJECT
public:
    Performer(Room &room, const QString &userId, const QImage &face, bool isHeard = true, Clock clock = {},
              QObject *parent = nullptr);
    ~Performer() override;

    // Turns the microphone and the camera on or off, and tells everybody.
    void broadcast(bool isHeard, bool isSeen);

private:
    void paint(QPainter &painter, double milliseconds) override;

    const QString m_userId;
    const QImage m_face;
    media::Microphone m_microphone;
    std::shared_ptr<void> m_use;
};

} // namespace palvant::room
