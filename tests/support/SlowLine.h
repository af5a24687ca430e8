#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

namespace palvant::test {

// A line to a server on this computer. While the test blocks it, nothing passes, as on a bad network.
// Everything comes later by the delay, in milliseconds.
class SlowLine : public QObject {
public:
    explicit SlowLine(quint16 server) {
        m_listener.listen(QHostAddress::LocalHost);
        connect(&m_listener, &QTcpServer::newConnection, this, [this, server] {
            m_client = m_listener.nextPendingConnection();
            m_server = new QTcpSocket(m_client);
            m_server->connectToHost(QHostAddress::LocalHost, server);
            connect(m_server, &QTcpSocket::readyRead, this, [this] { m_client->write(m_server->readAll()); });
            connect(m_client, &QTcpSocket::readyRead, this, &SlowLine::pass);
        });
    }

    quint16 port() const { return m_listener.serverPort(); }

    int delay = 0;

    void block(bool blocked) {
        m_blocked = blocked;
        m_client->setReadBufferSize(blocked ? 1 : 0);
        pass();
    }

private:
    void pass() {
        if (!m_blocked)
            QTimer::singleShot(delay, Qt::PreciseTimer, m_server,
                               [server = m_server, bytes = m_client->readAll()] { server->write(bytes); });
    }

    QTcpServer m_listener;
    QTcpSocket *m_client = nullptr;
    QTcpSocket *m_server = nullptr;
    bool m_blocked = false;
};

} // namespace palvant::test
