#pragma once

#include "core/connection/IConnectionManager.h"

namespace palvant {

// What the channel asks of the modules when a server's call has failed.
class ServerLog {
public:
    virtual ~ServerLog() = default;

    // Whether the module is there and its model is initialised: only then is the failure reported.
    virtual bool isInitialized(const QString &module) const = 0;
    // A line in the server's log for the module, with "{0}", "{1}" and so on for the values.
    virtual void logOnServer(const QString &module, const QString &message, const QVariantList &values) = 0;
};

// The call channel over the RTMP connection.
class NetConnectionManager : public IConnectionManager {
public:
    ~NetConnectionManager() override;

    // The one channel of the program.
    static IConnectionManager &getInstance();
    // Another one from now on, which stays with whoever sets it; nullptr for that over the connection.
    static void setInstance(IConnectionManager *channel);

    // Stays with whoever sets it; nullptr for none.
    static void setServerLog(ServerLog *log);
    static ServerLog *getServerLog();

    void call(const QString &command, const ExtendedResponder &responder,
              const QVariantList &arguments) override;
    QVariant clientCall(const QString &module, const QString &command,
                        const QVariantList &arguments) override;
    void setConnection(rtmp::Connection *connection) override;
    rtmp::Connection *getConnection() const override;
    void registerCallback(const QString &module, const CallbackTable &receiver) override;
    void unregisterCallback(const QString &module) override;

protected:
    // A failed call from the server, in the log.
    static void logFailure(const QString &module, const QString &command, const Error &error);

private:
    virtual void send(const QString &command, const ExtendedResponder &responder,
                      const QVariantList &arguments);
    virtual QVariant run(const CallbackTable &receiver, const QString &command,
                         const QVariantList &arguments) const;
    virtual void reportFailure(const QString &module, const QString &command, const QVariantList &arguments,
                               const Error &error) const;

    QPointer<rtmp::Connection> m_connection;
    QHash<QString, CallbackTable> m_receivers;
};

} // namespace palvant
