#include "room/Film.h"

namespace palvant::room {

// The position in the video. There is none while the video is paused, and once after each jump.
static Projector::Clock placeOf(Room &room, const QString &areaId) {
    return [&room, areaId, begin = std::optional<int>()]() mutable -> std::optional<double> {
        const Area *video = room.share.find(areaId);
        const std::optional<int> position =
            video && video->isPlaying ? std::optional(video->position) : std::nullopt;
        if (std::exchange(begin, position) != position || !position)
            return {};
        return room.share.place(*video);
    };
}

Film::Film(Room &room, const Area &video, Clock clock, QObject *parent)
    : Projector(room, "video" + video.id, {video.width, video.height},
                clock ? std::move(clock) : placeOf(room, video.id), parent),
      m_duration(video.duration) {}

void Film::paint(QPainter &painter, double milliseconds) {
    const double part = milliseconds / 1000 / m_duration;
    painter.setPen(Qt::NoPen);
    painter.scale(m_size.width() / 100., m_size.height() / 100.);
    painter.fillRect(0, 0, 100, 100, QColor("#8fb8c9").darker(100 + int(160 * std::abs(part - 0.5))));
    painter.setBrush(QColor("#ffe9a0"));
    painter.drawEllipse(QPointF(100 * part, 70 - 50 * std::sin(M_PI * part)), 5,
                        5. * m_size.width() / m_size.height());
    painter.fillRect(0, 70, 100, 30, QColor("#2f5d7c"));
    painter.fillRect(QRectF(0, 97, 100 * part, 3), QColor("#c9792f"));
}

} // namespace palvant::room
