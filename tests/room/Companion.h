#pragma once

#include "platform/media/VideoEncoder.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Stream.h"

#include <QElapsedTimer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

namespace palvant::room {

// Stands in for the program beside a client that sends its participant's screen. The newer one publishes it:
// a bar that wanders.
class Companion : public QObject {
    Q_OBJECT
public:
    enum Kind { Older, Newer };
    explicit Companion(Kind kind); // on any free port

    quint16 port() const { return m_server.serverPort(); }
    bool isConnected() const { return m_client && m_client->state() == QTcpSocket::ConnectedState; }

    // How it answers whoever wants to start.
    enum Answer { Ready, Outdated, Nothing } answer = Ready;

    // The types of what the client has sent, and the latest of each.
    QStringList heard;
    QHash<QString, QVariantMap> latest;

    void say(const QString &kind, const QVariantMap &members);
    // As bytes that it sends together.
    QByteArray framed(const QByteArray &objects) const;
    void write(const QByteArray &bytes) { m_client->write(bytes); }
    void hangUp() { m_client->disconnectFromHost(); }
    // The participant may also do that in its own window.
    void capture(bool on);

signals:
    // The older one leaves it to others to show that participant's screen.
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
