#include "platform/rtmp/Server.h"

#include "platform/rtmp/SocketTransport.h"
#include "platform/rtmp/TunnelServer.h"

#include <QSslServer>

namespace palvant::rtmp {

Server::Server(QObject *parent) : QObject(parent), m_tunnels(new TunnelServer(this)) {
    connect(m_tunnels, &TunnelServer::opened, this, &Server::add);
}

Server::~Server() = default;

bool Server::listen(quint16 port, const QSslConfiguration &tls) {
    if (tls.isNull()) {
        m_listener = std::make_unique<QTcpServer>();
    } else {
        auto listener = std::make_unique<QSslServer>();
        listener->setSslConfiguration(tls);
        m_listener = std::move(listener);
    }
    connect(m_listener.get(), &QTcpServer::pendingConnectionAvailable, this, [this] {
        while (QTcpSocket *socket = m_listener->nextPendingConnection())
            welcome(socket);
    });
    return m_listener->listen(QHostAddress::LocalHost, port);
}

quint16 Server::port() const {
    return m_listener ? m_listener->serverPort() : 0;
}

void Server::close() {
    m_listener.reset();
    for (Peer *peer : findChildren<Peer *>(Qt::FindDirectChildrenOnly))
        peer->hangUp();
}

// The first byte tells whether the client uses HTTP.
void Server::welcome(QTcpSocket *socket) {
    socket->setParent(this);
    const auto sort = [this, socket] {
        if (socket->bytesAvailable() == 0)
            return;
        disconnect(socket, nullptr, this, nullptr);
        if (socket->peek(1) == "P")
            m_tunnels->serve(socket);
        else
            add(new SocketTransport(socket));
    };
    connect(socket, &QTcpSocket::readyRead, this, sort);
    connect(socket, &QTcpSocket::disconnected, this, [socket] { socket->deleteLater(); });
    sort();
}

void Server::add(Transport *transport) {
    auto *peer = new Peer(transport, this);
    connect(peer, &Peer::requested, this, [this, peer] { emit requested(peer); });
}

} // namespace palvant::rtmp
