#pragma once

#include "core/connection/ConnectionInfo.h"
#include "core/modules/BasicModel.h"

namespace palvant::authorization {

// The address of the room, and who the participant is.
class AuthorizationModel final : public BasicModel {
public:
    // The names of the room's settings that say who may not sign in.
    static inline const QString BLOCK_GUESTS = "blockGuests";
    static inline const QString BLOCK_USERS = "blockUsers";

    // Throws an error if the server's address is missing. Only replays need none.
    void setParams(const QVariantMap &params) override;
    void clearModel() override;

    // The whole address of the room.
    QString address() const { return connectionURL() + roomName; }
    ConnectionInfo getConnectionInfo() const;

    Field<QString> userId{this, "userId"};
    Field<QString> sessionId{this, "sessionId"};
    Field<bool> anonym{this, "anonym"};
    Field<bool> reqPass{this, "reqPass"};     // guests must know the event password
    Field<bool> needLogin{this, "needLogin"}; // the participant comes as a guest
    Field<QString> roomName{this, "roomName"};

    // The addresses to try, in this order, and the address that has answered.
    Field<QStringList> connectionsArray{this, "connectionsArray"};
    Field<QString> connectionURL{this, "connectionURL"};
    Field<QString> context{this, "context"}; // the server's application

    // Whether the participant can sign in now: an address has answered, and no connection is being opened.
    Field<bool> canConnect{this, "canConnect"};
    // Whether the server has refused the last sign-in.
    Field<bool> wasError{this, "wasError"};

    Field<bool> blockGuests{this, "blockGuests"};
    Field<bool> blockUsers{this, "blockUsers"};
};

} // namespace palvant::authorization
