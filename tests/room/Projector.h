#pragma once

#include "platform/media/VideoEncoder.h"
#include "room/Room.h"

#include <QTimer>

namespace palvant::room {

// Streams moving pictures to the room. While its clock stands still, only a picture for new viewers is sent.
// When the clock has jumped, or had no time before, the stream begins anew.
class Projector : public QObject {
    Q_OBJECT
public:
    using Clock = std::function<std::optional<double>()>; // milliseconds

protected:
    Projector(Room &room, const QString &stream, const QSize &size, Clock clock, QObject *parent);

    virtual void paint(QPainter &painter, double milliseconds) = 0;
    void setShown(bool isShown);

    Room &m_room;
    const QString m_stream;
    const QSize m_size;
    const Clock m_clock;
    std::optional<double> m_time; // the time of the latest picture

private:
    void show();

    QTimer m_timer;
    media::VideoEncoder m_encoder;
    std::size_t m_players = 0;
};

} // namespace palvant::room
