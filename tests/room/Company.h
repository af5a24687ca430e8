#pragma once

#include "room/Performer.h"

#include <QTimer>

namespace palvant::room {

// Others in the room, so that it is not empty: they talk, raise their hands, go and come back, and answer who
// speaks to them. Two of them are on air. To whoever writes "microphone" or "camera", the host asks to turn
// it on.
class Company : public QObject {
    Q_OBJECT
public:
    explicit Company(Room &room, QObject *parent = nullptr);

private:
    void act();
    void hear(const Command &command);
    void greet(Client *client);

    Room &m_room;
    QTimer m_timer;
    std::size_t m_next = 0;
    Person m_away;
    std::vector<std::unique_ptr<Performer>> m_performers;
};

} // namespace palvant::room
