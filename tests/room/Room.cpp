#include "room/Room.h"

namespace palvant::room {

Room::Room(QObject *parent) : MeetingServer(parent) {
    portal.parameters = {
        {"serverAddress", address()},
        {"roomName", roomName},
        {"userId", ""},
        {"sessionId", ""},
        {"anonym", "true"},
        {"reqPass", "false"},
        {"portalAddress", portal.address()},
        {"filesAddress", portal.address()},
        {"webAddress", portal.address()},
    };
    portal.files["/"] = {.body = "<portal/>"}; // a client asks for this page to test the connection
    connect(this, &Room::entered, this, [this](Client *client) {
        streams.serve(client->peer());
        if (roomName.contains('$')) // those who watch a recording aren't among its participants
            record.begin();
        else
            personalData.welcome(*client);
    });
    connect(this, &Room::left, this, [this](Client *client) {
        if (clientOf(client->userId)) // the participant has come back over another connection
            return;
        conference.broadcast(client->userId, false, false);
        usersList.remove(client->userId);
    });
    connect(this, &Room::screenCame, this, [this](rtmp::Peer *peer, const QString &userId) {
        streams.serve(peer);
        const auto tell = [this, userId](const QString &status) {
            if (usersList.find(userId))
                usersList.change(userId, [&](Person &person) { person.desktop = status; });
        };
        tell("on");
        connect(peer, &rtmp::Peer::closed, this, [tell] { tell("off"); });
    });
}

QString Room::link() const {
    return QString("zelpv://%1m/zelpv/%2").arg(portal.address().section("//", 1), portal.code);
}

std::optional<MeetingServer::Refusal> Room::refuse(Client &client) {
    return authorization.refuse(client);
}

} // namespace palvant::room
