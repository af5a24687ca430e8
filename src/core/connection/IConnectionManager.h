#pragma once

#include "core/connection/CallbackTable.h"
#include "core/connection/ExtendedResponder.h"

namespace palvant {

namespace rtmp {
class Connection;
}

// The call channel: all that the modules and the meeting server say to each other.
class IConnectionManager {
public:
    virtual ~IConnectionManager() = default;

    // A module's command is the call "main.call" with two arguments: "chat.chatSay" and the list of its own.
    // Without a connection nothing is sent, and nothing answers.
    virtual void call(const QString &command, const ExtendedResponder &responder,
                      const QVariantList &arguments) = 0;
    // Runs what the server calls; gives the answer. A failure ends here.
    virtual QVariant clientCall(const QString &module, const QString &command,
                                const QVariantList &arguments) = 0;

    // The channel does not own the connection, and lets go of it when it ends.
    virtual void setConnection(rtmp::Connection *connection) = 0;
    virtual rtmp::Connection *getConnection() const = 0;

    // The first registration of a name stays until it is taken back.
    virtual void registerCallback(const QString &module, const CallbackTable &receiver) = 0;
    virtual void unregisterCallback(const QString &module) = 0;
};

} // namespace palvant
