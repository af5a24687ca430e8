#pragma once

#include "core/connection/ConnectionInfo.h"
#include "core/modules/BasicModel.h"

namespace palvant::authorization {

// Where the room is, and as whom the participant comes in.
class AuthorizationModel final : public BasicModel {
public:
    // The settings of the room that say who may not sign in.
    static inline const QString BLOCK_GUESTS = "blockGuests";
    static inline const QString BLOCK_USERS = "blockUsers";

    // Throws without an address, where one is needed.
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

    // What to try, in this order, and what has answered.
    Field<QStringList> connectionsArray{this, "connectionsArray"};
    Field<QString> connectionURL{this, "connectionURL"};
    Field<QString> context{this, "context"}; // the server's application

    // An address is known, and no connection to the room is being opened.
    Field<bool> canConnect{this, "canConnect"};
    // The server has refused the last sign-in.
    Field<bool> wasError{this, "wasError"};

    Field<bool> blockGuests{this, "blockGuests"};
    Field<bool> blockUsers{this, "blockUsers"};
};

} // namespace palvant::authorization
