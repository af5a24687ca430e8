#pragma once

#include "room/Room.h"

#include <QTimer>

namespace palvant::room {

// Others in the room, so that it is not empty: they talk, raise their hands, go and come back, and answer who
// speaks to them.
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
};

} // namespace palvant::room
