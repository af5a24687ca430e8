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
// All that it reports, answers and calls comes from the event loop, never from inside one of its functions,
// and in the order in which it happened. It may be deleted in any of these callbacks.
class Connection : public QObject {
    Q_OBJECT
public:
    using Answer = std::function<void(const QVariant &)>;
    // Runs the server's calls and gives their answers. An exception answers the server's call with nothing.
    using Client = std::function<QVariant(const QString &method, const QVariantList &arguments)>;

    explicit Connection(QObject *parent = nullptr);
    ~Connection() override;

    // Connects to an address of the protocol rtmp, rtmpt (over HTTP) or rtmps (over TLS).
    // The arguments follow the command object. A connection that is open is closed first.
    void open(const QString &url, const QVariantList &arguments = {});
    void close();
    bool isConnected() const { return m_connected; }
    QString url() const { return m_url; }

    // Exactly one of the two functions runs, once: the failure also when there is no connection or when it
    // ends before the answer; then before the notice of that end. Calls made while connecting wait for it.
    void call(const QString &method, const QVariantList &arguments = {}, Answer result = {},
              Answer failure = {});
    void setClient(Client client);

signals:
    // Of the ends, exactly one comes: "NetConnection.Connect.Closed" after close() (also while still
    // connecting) or when the connection had stood, otherwise "NetConnection.Connect.Failed" or
    // "NetConnection.Connect.Rejected", and no Closed after it.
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
    std::unique_ptr<Session> m_session; // while connecting and connected
    bool m_connected = false;
    QHash<quint32, Stream *> m_streams;
};

} // namespace palvant::rtmp
