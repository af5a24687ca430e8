#pragma once

#include "core/connection/CallbackTable.h"
#include "core/connection/ExtendedResponder.h"

namespace palvant {

namespace rtmp {
class Connection;
}

// The call channel. All calls between the modules and the meeting server go through it.
class IConnectionManager {
public:
    virtual ~IConnectionManager() = default;

    // Sends a module's command. On the wire it is the call "main.call" with two arguments: the command, such
    // as "chat.chatSay", and the list of its arguments. Without a connection nothing is sent, and no answer
    // comes.
    virtual void call(const QString &command, const ExtendedResponder &responder,
                      const QVariantList &arguments) = 0;
    // Runs the function that the server has called, and returns its answer. Exceptions are logged here.
    virtual QVariant clientCall(const QString &module, const QString &command,
                                const QVariantList &arguments) = 0;

    // The channel doesn't own the connection. When the connection is deleted, the channel has none.
    virtual void setConnection(rtmp::Connection *connection) = 0;
    virtual rtmp::Connection *getConnection() const = 0;

    // If the name is registered already, nothing changes until it is unregistered.
    virtual void registerCallback(const QString &module, const CallbackTable &receiver) = 0;
    virtual void unregisterCallback(const QString &module) = 0;
};

} // namespace palvant
