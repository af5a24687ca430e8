#pragma once

#include "room/Desktop.h"
#include "room/Film.h"
#include "room/Materials.h"
#include "room/Performer.h"

#include <QTimer>

namespace palvant::room {

// Plays other participants, so that the room isn't empty. They talk, raise their hands, leave, come back, and
// answer private messages. Two of them are on air, and all of them turn their microphone or camera on or off
// when a host asks them to. If a client writes "microphone" or "camera", the host asks it to turn that on. If
// it names one of the materials, that is shown.
class Company : public QObject {
    Q_OBJECT
public:
    explicit Company(Room &room, QObject *parent = nullptr);

    void act(); // does the next thing; this also happens every five seconds

private:
    void hear(const Command &command);
    void obey(const QString &userId, const QString &command);
    void stop(const QString &userId);
    void greet(Client *client);
    void showFilm(const QString &areaId);

    Room &m_room;
    Materials m_materials;
    QTimer m_timer;
    std::size_t m_next = 0;
    Person m_away;
    std::map<QString, std::unique_ptr<Performer>> m_performers; // by the participant's id
    std::unique_ptr<Desktop> m_desktop;
    std::map<QString, std::unique_ptr<Film>> m_films; // by the area's id
};

} // namespace palvant::room
