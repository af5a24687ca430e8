#pragma once

#include "platform/media/VideoEncoder.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Stream.h"

#include <QElapsedTimer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

namespace palvant::room {

// Imitates the other program on a participant's computer, with which a client shares the desktop. There are
// two versions of that program. The newer one sends the desktop itself: here, a picture of a moving bar.
class Companion : public QObject {
    Q_OBJECT
public:
    enum Kind { Older, Newer };
    explicit Companion(Kind kind); // listens on any free port

    quint16 port() const { return m_server.serverPort(); }
    bool isConnected() const { return m_client && m_client->state() == QTcpSocket::ConnectedState; }

    // What it answers when the client wants to start.
    enum Answer { Ready, Outdated, Nothing } answer = Ready;

    // The types of all messages from the client, and the latest message of each type.
    QStringList heard;
    QHash<QString, QVariantMap> latest;

    void say(const QString &kind, const QVariantMap &members);
    // The objects with their length in front, as they are sent.
    QByteArray framed(const QByteArray &objects) const;
    void write(const QByteArray &bytes) { m_client->write(bytes); }
    void hangUp() { m_client->disconnectFromHost(); }
    // Starts or ends sharing. The participant can do this in the other program's own window, too.
    void capture(bool on);

signals:
    // Only the older version emits this: the server has to show that participant's desktop.
    void captured(const QString &userId, bool on);

private:
    void take(const QVariantMap &message);
    void publish(const QString &link);
    void show();

    const Kind m_kind;
    QTcpServer m_server;
    QPointer<QTcpSocket> m_client;

    std::unique_ptr<rtmp::Connection> m_connection;
    std::unique_ptr<rtmp::Stream> m_stream;
    media::VideoEncoder m_encoder;
    QElapsedTimer m_time;
    QTimer m_timer;
};

} // namespace palvant::room
