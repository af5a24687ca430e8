#pragma once

#include "platform/rtmp/Transport.h"

#include <QHash>
#include <QPointer>
#include <QTimer>

class QTcpSocket;

namespace palvant::rtmp {

// The server's end of one connection over HTTP.
class TunnelEnd final : public Transport {
public:
    TunnelEnd();

    void write(const QByteArray &bytes) override { m_outgoing += bytes; }
    QByteArray read() override { return std::exchange(m_incoming, {}); }
    qsizetype unsent() const override { return m_outgoing.size(); }
    bool isFree() override { return true; }
    bool hasEnded() const override { return m_ended && m_incoming.isEmpty(); }
    QString reason() const override { return "The client is gone"; }
    void leave() override;

    // Takes the bytes that a request has brought, and returns the bytes for the answer.
    QByteArray exchange(const QByteArray &bytes);
    void end();

private:
    QTimer m_patience;
    QByteArray m_incoming;
    QByteArray m_outgoing;
    int m_silence = 1; // how long the client has to wait; grows while there is nothing to send
    bool m_ended = false;
    bool m_left = false;
};

// Serves the requests of clients that come over HTTP.
class TunnelServer : public QObject {
    Q_OBJECT
public:
    using QObject::QObject;

    void serve(QTcpSocket *socket); // takes the socket

signals:
    void opened(palvant::rtmp::Transport *transport);

private:
    void read(QTcpSocket *socket);
    std::optional<QByteArray> answer(const QString &path, const QByteArray &body);

    QHash<QString, QPointer<TunnelEnd>> m_ends;
};

} // namespace palvant::rtmp
