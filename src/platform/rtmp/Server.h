#pragma once

#include "platform/rtmp/Peer.h"
#include "platform/rtmp/PeerStream.h"

#include <QObject>
#include <QSslConfiguration>

class QTcpServer;
class QTcpSocket;

namespace palvant::rtmp {

class TunnelServer;

// A server that only this computer can reach. Plain connections and connections over HTTP use the same port.
class Server : public QObject {
    Q_OBJECT
public:
    explicit Server(QObject *parent = nullptr);
    ~Server() override;

    // Port 0 means any free port. With a certificate and its key, all connections have to use TLS.
    bool listen(quint16 port = 0, const QSslConfiguration &tls = {});
    quint16 port() const;
    void close(); // takes no more clients, and hangs up on all that are connected

signals:
    // A client asks to connect: accept it, reject it, hang up, or leave it waiting.
    void requested(palvant::rtmp::Peer *peer);

private:
    void welcome(QTcpSocket *socket);
    void add(Transport *transport);

    std::unique_ptr<QTcpServer> m_listener;
    TunnelServer *const m_tunnels;
};

} // namespace palvant::rtmp
