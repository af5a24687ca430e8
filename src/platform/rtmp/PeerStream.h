#pragma once

#include "platform/rtmp/Message.h"

#include <QObject>
#include <QVariant>

namespace palvant::rtmp {

class Peer;
struct Command;

// The server's side of one stream of a client. It exists until the client closes the stream or goes.
class PeerStream : public QObject {
    Q_OBJECT
public:
    Peer *peer() const;
    quint32 id() const { return m_id; }
    QString name() const { return m_name; } // under which the client publishes, or which the client plays

    // Sends a status notice, such as "NetStream.Play.Start".
    void report(const QString &code, const QString &description = {}, const QVariantMap &info = {});
    // Sends audio, video or data as another stream received it, unless the client has switched it off.
    void send(MessageType type, quint32 time, const QByteArray &body);
    void sendData(const QString &name, const QVariantList &values = {}, quint32 time = 0);

signals:
    // What the client publishes: audio and video as they came, and data.
    void received(const palvant::rtmp::Message &message);
    void dataReceived(const QString &name, const QVariantList &values, quint32 time);
    void paused(bool paused, double seconds);
    void sought(double seconds);
    void closed(); // also when the client has gone

private:
    friend class Peer;

    PeerStream(Peer *peer, quint32 id);
    void run(const Command &command);

    const quint32 m_id;
    QString m_name;
    bool m_sendsAudio = true;
    bool m_sendsVideo = true;
};

} // namespace palvant::rtmp
