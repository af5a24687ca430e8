#pragma once

#include "platform/rtmp/LineWindow.h"
#include "platform/rtmp/Transport.h"

#include <QTcpSocket>
#include <QTimer>

namespace palvant::rtmp {

// Carries the bytes over a socket, plain or with TLS.
class SocketTransport final : public Transport {
public:
    explicit SocketTransport(QTcpSocket *socket); // takes the socket

    void write(const QByteArray &bytes) override;
    QByteArray read() override;
    qsizetype unsent() const override;
    bool isFree() override;
    bool hasEnded() const override;
    QString reason() const override;
    void leave() override;

private:
    void watch();

    QTcpSocket *const m_socket;
    LineWindow m_window;
    QTimer m_full;    // runs until the next look at whether the line has room
    QTimer m_stalled; // runs while data waits, and starts again whenever some of the data has gone out
};

} // namespace palvant::rtmp
