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

// A call from the client. It can be answered now, later or never. A second answer does nothing.
struct Call {
    using Answer = std::function<void(const QVariant &)>;
    QString method;
    QVariantList arguments;
    Answer answer;
    Answer fail;
};

// One client of a server. It deletes itself after closed().
class Peer : public QObject {
    Q_OBJECT
public:
    using Answer = std::function<void(const QVariant &)>;

    explicit Peer(Transport *transport, QObject *parent = nullptr); // takes the transport
    ~Peer() override;

    // What the client sent with its connect request.
    QString url() const;
    QVariantMap commandObject() const { return m_commandObject; }
    QVariantList arguments() const { return m_arguments; }

    void accept(const QVariantMap &info = {});
    void reject(const QString &description, const QVariantMap &info = {}); // also hangs up

    // If the client goes before it has answered, neither function is called.
    void call(const QString &method, const QVariantList &arguments = {}, Answer result = {},
              Answer failure = {});

    // Sends these bytes as they are, such as half a message or garbage, and then ends the connection.
    void hangUp(const QByteArray &last = {});
    void write(const QByteArray &garbage);

signals:
    void requested(); // the client asks to connect
    void called(const palvant::rtmp::Call &call);
    // Answer these two with PeerStream::report(), for example "NetStream.Publish.Start".
    void published(palvant::rtmp::PeerStream *stream, const QString &kind);
    void played(palvant::rtmp::PeerStream *stream, double start);
    void closed();

private:
    friend class PeerStream;

    void run(const Command &command);

    std::unique_ptr<Session> m_session; // null after the end
    double m_request = 0;
    QVariantMap m_commandObject;
    QVariantList m_arguments;
    QMap<quint32, PeerStream *> m_streams;
};

} // namespace palvant::rtmp

Q_DECLARE_METATYPE(palvant::rtmp::Call)
