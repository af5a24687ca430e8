#include "room/Film.h"

namespace palvant::room {

Film::Film(Room &room, const QString &areaId, QObject *parent)
    : QObject(parent), m_room(room), m_areaId(areaId) {
    m_time.start();
    connect(&m_timer, &QTimer::timeout, this, &Film::show);
    m_timer.start(1000 / 15);
}

void Film::show() {
    const QString stream = "video" + m_areaId;
    const Area *video = m_room.share.find(m_areaId);
    if (!video || !video->isPlaying) {
        m_begin = {};
        return;
    }
    if (std::exchange(m_begin, video->position) != video->position) {
        m_encoder.begin();
        m_room.streams.begin(stream);
    }
    const double part = m_room.share.place(*video) / 1000. / video->duration;
    const QSize size(video->width, video->height);
    QImage image(size, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.scale(size.width() / 100., size.height() / 100.);
    painter.fillRect(0, 0, 100, 100, QColor("#8fb8c9").darker(100 + int(160 * std::abs(part - 0.5))));
    painter.setBrush(QColor("#ffe9a0"));
    painter.drawEllipse(QPointF(100 * part, 70 - 50 * std::sin(M_PI * part)), 5,
                        5. * size.width() / size.height());
    painter.fillRect(0, 70, 100, 30, QColor("#2f5d7c"));
    painter.fillRect(QRectF(0, 97, 100 * part, 3), QColor("#c9792f"));
    painter.end();
    const quint32 now = quint32(m_time.elapsed());
    for (const QByteArray &message : m_encoder.encode(media::Frame(image), now, {.size = size}))
        m_room.streams.send(stream, {rtmp::MessageType::Video, now, message});
}

} // namespace palvant::room
