#include "room/Performer.h"

namespace palvant::room {

using rtmp::MessageType;

static constexpr QSize size{320, 240};
static constexpr double kJump = 3000; // milliseconds: what is further away is another place

Performer::Performer(Room &room, const QString &userId, const QImage &face, bool isHeard, Clock clock,
                     QObject *parent)
    : QObject(parent), m_room(room), m_userId(userId), m_face(face),
      m_clock(clock ? std::move(clock) : [this] { return double(m_sinceBegin.elapsed()); }) {
    m_sinceBegin.start();
    connect(&m_timer, &QTimer::timeout, this, &Performer::show);
    m_timer.start(1000 / 15);
    if (isHeard) {
        connect(&m_microphone, &media::Microphone::spoken, this, [this](const QByteArray &message) {
            const double time = m_clock();
            if (time > m_time)
                m_room.streams.send(m_stream, {MessageType::Audio, quint32(time), message});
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
    const double now = m_clock();
    const bool hasJumped = now < m_time || now > m_time + kJump;
    const bool somebodyCame = m_room.streams.players(m_stream) > m_players;
    m_players = m_room.streams.players(m_stream);
    if (now == m_time && !somebodyCame)
        return;
    if (hasJumped)
        m_room.streams.begin(m_stream);
    if (hasJumped || somebodyCame)
        m_encoder.begin();
    m_time = now;

    const double time = now / 1000;
    QImage image(size, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.fillRect(image.rect(), m_face.pixelColor(2, 2));
    painter.translate(size.width() / 2., size.height());
    painter.rotate(4 * std::sin(time));
    painter.drawImage(QRectF(-130, -250 + 4 * std::sin(time * 2.3), 260, 260), m_face);
    painter.end();
    for (const QByteArray &message : m_encoder.encode(media::Frame(image), now, {.size = size}))
        m_room.streams.send(m_stream, {MessageType::Video, quint32(now), message});
}

} // namespace palvant::room
