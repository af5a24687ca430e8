#pragma once

#include "platform/rtmp/PeerStream.h"

#include <QMap>
#include <QObject>
#include <QVariant>

#include <functional>
#include <memory>

namespace palvant::rtmp {

class Session;
class Transport;
struct Command;

// A call from the other end. It is answered now, later or never; a second answer does nothing.
struct Call {
    using Answer = std::function<void(const QVariant &)>;
    QString method;
    QVariantList arguments;
    Answer answer;
    Answer fail;
};

// One client of a server, from its connect request on. It deletes itself after closed().
class Peer : public QObject {
    Q_OBJECT
public:
    using Answer = std::function<void(const QVariant &)>;

    explicit Peer(Transport *transport, QObject *parent = nullptr); // takes the transport
    ~Peer() override;

    // The connect request.
    QString url() const;
    QVariantMap commandObject() const { return m_commandObject; }
    QVariantList arguments() const { return m_arguments; }

    void accept(const QVariantMap &info = {});
    void reject(const QString &description, const QVariantMap &info = {}); // and hangs up

    // Neither function runs when the client is gone before it has answered.
    void call(const QString &method, const QVariantList &arguments = {}, Answer result = {},
              Answer failure = {});

    // Ends the connection. These bytes go out before, as they stand: half a message, or garbage.
    void hangUp(const QByteArray &last = {});
    void write(const QByteArray &garbage);

signals:
    void requested(); // to connect
    void called(const palvant::rtmp::Call &call);
    // The server answers them with notices of its choice, such as "NetStream.Publish.Start".
    void published(palvant::rtmp::PeerStream *stream, const QString &kind);
    void played(palvant::rtmp::PeerStream *stream, double start);
    void closed();

private:
    friend class PeerStream;

    void run(const Command &command);

    std::unique_ptr<Session> m_session; // until the end
    double m_request = 0;
    QVariantMap m_commandObject;
    QVariantList m_arguments;
    QMap<quint32, PeerStream *> m_streams;
};

} // namespace palvant::rtmp

Q_DECLARE_METATYPE(palvant::rtmp::Call)
