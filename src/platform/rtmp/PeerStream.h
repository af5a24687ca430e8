#pragma once

#include "platform/rtmp/Message.h"

#include <QObject>
#include <QVariant>

namespace palvant::rtmp {

class Session;

// The server's side of one stream of a client. It lives until the client closes it or is gone.
class PeerStream : public QObject {
    Q_OBJECT
public:
    quint32 id() const;
    QString name() const; // what the client last published or played

    // A status notice, such as "NetStream.Play.Start".
    void report(const QString &code, const QString &description = {}, const QVariantMap &info = {});
    // Audio, video or data, as another stream received it.
    void send(MessageType type, quint32 time, const QByteArray &body);
    void sendData(const QString &name, const QVariantList &values = {}, quint32 time = 0);

signals:
    // What the client publishes: audio and video as they stand, and data.
    void received(const palvant::rtmp::Message &message);
    void dataReceived(const QString &name, const QVariantList &values, quint32 time);
    void paused(bool paused, double seconds);
    void sought(double seconds);
    void closed();
};

} // namespace palvant::rtmp
