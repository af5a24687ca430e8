#pragma once

#include "room/Room.h"

#include <QImage>
#include <QTimer>

namespace palvant::room {

// Shares the desktop of a participant whom the room plays: a page on which one word after another appears.
class Desktop : public QObject {
    Q_OBJECT
public:
    Desktop(Room &room, const QString &userId, QObject *parent = nullptr);
    ~Desktop() override;

private:
    void begin();
    void write();

    Room &m_room;
    const QString m_userId;
    QImage m_screen{1280, 720, QImage::Format_RGB32};
    QPoint m_next;
    QTimer m_timer;
};

} // namespace palvant::room
