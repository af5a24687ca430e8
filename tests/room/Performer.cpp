#include "room/Performer.h"

namespace palvant::room {

static constexpr QSize size{320, 240};

static Projector::Clock sinceNow() {
    QElapsedTimer time;
    time.start();
    return [time] { return double(time.elapsed()); };
}

Performer::Performer(Room &room, const QString &userId, const QImage &face, bool isHeard, Clock clock,
                     QObject *parent)
    : Projector(room, "stream$" + userId, size, clock ? std::move(clock) : sinceNow(), parent),
      m_userId(userId), m_face(face) {
    connect(&m_microphone, &media::Microphone::spoken, this, [this](const QByteArray &message) {
        const std::optional<double> time = m_clock();
        if (time > m_time)
            m_room.streams.send(m_stream, {rtmp::MessageType::Audio, quint32(*time), message});
    });
    broadcast(isHeard, true);
}

Performer::~Performer() {
    m_room.conference.broadcast(m_userId, false, false);
}

void Performer::broadcast(bool isHeard, bool isSeen) {
    m_use = isHeard ? m_microphone.open() : nullptr;
    setShown(isSeen);
    m_room.conference.broadcast(m_userId, isHeard, isSeen);
}

// The face leans from side to side, and nods.
void Performer::paint(QPainter &painter, double milliseconds) {
    const double time = milliseconds / 1000;
    painter.fillRect(QRect({}, size), m_face.pixelColor(2, 2));
    painter.translate(size.width() / 2., size.height());
    painter.rotate(4 * std::sin(time));
    painter.drawImage(QRectF(-130, -250 + 4 * std::sin(time * 2.3), 260, 260), m_face);
}

} // namespace palvant::room
