#pragma once

#include "room/Desktop.h"
#include "room/Film.h"
#include "room/Materials.h"
#include "room/Performer.h"

#include <QTimer>

namespace palvant::room {

// Others in the room, so that it is not empty: they talk, raise their hands, go and come back, and answer who
// speaks to them. Two of them are on air, and all turn their microphone and camera on or off when a host asks
// them to. Whoever writes "microphone" or "camera" is asked by the host to turn it on, and whoever names one of
// the materials is shown it.
class Company : public QObject {
    Q_OBJECT
public:
    explicit Company(Room &room, QObject *parent = nullptr);

    void act(); // what comes next; every five seconds it comes by itself

private:
    void hear(const Command &command);
    void obey(const QString &userId, const QString &command);
    void greet(Client *client);

    Room &m_room;
    Materials m_materials;
    QTimer m_timer;
    std::size_t m_next = 0;
    Person m_away;
    std::map<QString, std::unique_ptr<Performer>> m_performers; // by participant
    std::unique_ptr<Desktop> m_desktop;
    Film m_film;
};

} // namespace palvant::room
