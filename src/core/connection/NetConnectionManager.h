#pragma once

#include "core/connection/IConnectionManager.h"

namespace palvant {

// Through this the channel reports a failed call to the server, without knowing the modules.
class ServerLog {
public:
    virtual ~ServerLog() = default;

    // Whether the module runs and has its first data. Only then is the failure reported.
    virtual bool isInitialized(const QString &module) const = 0;
    // Writes a line into the server's log for this module. "{0}", "{1}" and so on stand for the values.
    virtual void logOnServer(const QString &module, const QString &message, const QVariantList &values) = 0;
};

// The call channel over the RTMP connection.
class NetConnectionManager : public IConnectionManager {
public:
    ~NetConnectionManager() override;

    // The one channel of the program.
    static IConnectionManager &getInstance();
    // From now on, getInstance() returns this channel, which the caller owns. With nullptr it returns the
    // usual one.
    static void setInstance(IConnectionManager *channel);

    // The caller owns the log. nullptr: there is none.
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
    // Logs that a call from the server has failed.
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
