#include "room/Projector.h"

namespace palvant::room {

static constexpr double kJump = 3000; // in milliseconds: if the clock moves on by more, it has jumped

Projector::Projector(Room &room, const QString &stream, const QSize &size, Clock clock, QObject *parent)
    : QObject(parent), m_room(room), m_stream(stream), m_size(size), m_clock(std::move(clock)) {
    connect(&m_timer, &QTimer::timeout, this, &Projector::show);
    setShown(true);
}

void Projector::setShown(bool isShown) {
    if (isShown)
        m_timer.start(1000 / 15);
    else
        m_timer.stop();
}

void Projector::show() {
    const std::optional<double> before = m_time;
    m_time = m_clock();
    if (!m_time)
        return;
    const std::size_t players = m_room.streams.players(m_stream);
    const bool somebodyCame = players > std::exchange(m_players, players);
    if (m_time == before && !somebodyCame)
        return;
    const bool hasJumped = !before || *m_time < *before || *m_time > *before + kJump;
    if (hasJumped)
        m_room.streams.begin(m_stream);
    if (hasJumped || somebodyCame)
        m_encoder.begin();
    if (players == 0)
        return; // painting takes long
    QImage image(m_size, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    paint(painter, *m_time);
    painter.end();
    for (const QByteArray &message : m_encoder.encode(media::Frame(image), *m_time, {.size = m_size}))
        m_room.streams.send(m_stream, {rtmp::MessageType::Video, quint32(*m_time), message});
}

} // namespace palvant::room
