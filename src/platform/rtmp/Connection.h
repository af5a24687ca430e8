#pragma once

#include "platform/rtmp/Status.h"

#include <QHash>
#include <QObject>

#include <functional>
#include <memory>

namespace palvant::rtmp {

class Session;
class Stream;
struct Command;
struct Message;

// The client's end of a connection to a meeting server.
// Its signals and callbacks come from the event loop, never while one of its functions runs, and in the order
// in which things happened. Each of them may delete the connection.
class Connection : public QObject {
    Q_OBJECT
public:
    using Answer = std::function<void(const QVariant &)>;
    // Runs a call of the server, and returns the answer. If it throws, the server gets an empty answer.
    using Client = std::function<QVariant(const QString &method, const QVariantList &arguments)>;

    explicit Connection(QObject *parent = nullptr);
    ~Connection() override;

    // Connects to an address of the protocol rtmp, rtmpt (over HTTP) or rtmps (over TLS).
    // The arguments are sent after the command object. A connection that is open is closed first.
    void open(const QString &url, const QVariantList &arguments = {});
    void close();
    bool isConnected() const { return m_connected; }
    QString url() const { return m_url; }

    // Exactly one of the two functions is called, and only once. The failure is also called if there is no
    // connection, or if the connection ends before the answer comes: then before that end is reported. While
    // the connection is being set up, calls wait for it.
    void call(const QString &method, const QVariantList &arguments = {}, Answer result = {},
              Answer failure = {});
    void setClient(Client client);

signals:
    // The end of a connection is reported exactly once. After close(), and if the connection had been set up,
    // the code is "NetConnection.Connect.Closed". If it could not be set up, the code is
    // "NetConnection.Connect.Failed" or "NetConnection.Connect.Rejected".
    void reported(const palvant::rtmp::Status &status);

private:
    friend class Stream;

    void decide(bool accepted, const QVariant &answer);
    void end(const Status &status);
    void run(const Command &command);
    void handle(const Status &status, quint32 stream);
    void forget(quint32 stream);

    QString m_url;
    Client m_client;
    std::unique_ptr<Session> m_session; // null before open() and after the end
    bool m_connected = false;
    QHash<quint32, Stream *> m_streams;
};

} // namespace palvant::rtmp
