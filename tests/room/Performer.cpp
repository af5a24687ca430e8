#include "room/Performer.h"

namespace palvant::room {

using rtmp::MessageType;

static constexpr QSize size{320, 240};

Performer::Performer(Room &room, const QString &userId, const QImage &face, bool isHeard, QObject *parent)
    : QObject(parent), m_room(room), m_userId(userId), m_face(face) {
    m_time.start();
    connect(&m_timer, &QTimer::timeout, this, &Performer::show);
    m_timer.start(1000 / 15);
    if (isHeard) {
        connect(&m_microphone, &media::Microphone::spoken, this, [this](const QByteArray &message) {
            m_room.streams.send("stream$" + m_userId,
                                {MessageType::Audio, quint32(m_time.elapsed()), message});
        });
        m_use = m_microphone.open();
    }
    room.conference.broadcast(userId, isHeard, true);
}

Performer::~Performer() {
    m_room.conference.broadcast(m_userId, false, false);
}

// It leans from side to side, and nods.
void Performer::show() {
    const double time = m_time.elapsed() / 1000.;
    QImage image(size, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.fillRect(image.rect(), m_face.pixelColor(2, 2));
    painter.translate(size.width() / 2., size.height());
    painter.rotate(4 * std::sin(time));
    painter.drawImage(QRectF(-130, -250 + 4 * std::sin(time * 2.3), 260, 260), m_face);
    painter.end();
    const quint32 now = quint32(m_time.elapsed());
    for (const QByteArray &message : m_encoder.encode(media::Frame(image), now, {.size = size}))
        m_room.streams.send("stream$" + m_userId, {MessageType::Video, now, message});
}

} // namespace palvant::room
