#pragma once

#include "platform/rtmp/Transport.h"

#include <QElapsedTimer>
#include <QNetworkAccessManager>
#include <QTimer>

#include <functional>
#include <optional>

namespace palvant::rtmp {

// Carries the bytes over HTTP. One request at a time takes bytes to the server, and its answer brings bytes
// back. While there is nothing to send, it sends empty requests, as often as the server wishes.
class TunnelTransport final : public Transport {
public:
    TunnelTransport(const QString &host, quint16 port);

    void write(const QByteArray &bytes) override;
    QByteArray read() override;
    qsizetype unsent() const override { return std::max<qsizetype>(m_outgoing.size() - m_room, 0); }
    bool isFree() override { return m_outgoing.size() < m_room; }
    bool hasEnded() const override;
    QString reason() const override;
    void leave() override;

private:
    void open();
    void exchange();
    void post(const QString &path, const QByteArray &body,
              const std::function<void(const QByteArray &)> &take);

    QNetworkAccessManager m_network;
    QTimer m_next;
    const QString m_host;
    const quint16 m_port;
    QString m_session; // the server's name for this connection; empty until it has given one
    quint32 m_number = 0;
    bool m_waiting = false; // for the answer to a request
    bool m_leaving = false;
    QByteArray m_incoming;
    QByteArray m_outgoing;
    struct Request {
        qsizetype size = 0; // in bytes
        qint64 time = 0;    // how many milliseconds the answer took
    };
    Request m_before{};   // the last one
    qsizetype m_room = 0; // so many bytes may wait for the next request
    QElapsedTimer m_sinceRequest;
    qint64 m_quickest = std::numeric_limits<qint64>::max(); // how many milliseconds a request takes at least
    std::optional<QString> m_reason;                        // set when the connection has ended
};

} // namespace palvant::rtmp
