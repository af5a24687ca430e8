#include "platform/rtmp/SocketTransport.h"

namespace palvant::rtmp {

static constexpr qint64 kPiece = 1 << 16;

SocketTransport::SocketTransport(QTcpSocket *socket) : m_socket(socket) {
    m_socket->setParent(this);
    connect(m_socket, &QTcpSocket::readyRead, this, &Transport::changed);
    connect(m_socket, &QTcpSocket::stateChanged, this, &Transport::changed);
    // Small messages don't wait for the ones before to be confirmed: that takes 40 ms each time.
    const auto hurry = [this] { m_socket->setSocketOption(QTcpSocket::LowDelayOption, 1); };
    hurry();
    connect(m_socket, &QTcpSocket::connected, this, hurry);
}

void SocketTransport::write(const QByteArray &bytes) {
    m_socket->write(bytes);
}

QByteArray SocketTransport::read() {
    return m_socket->read(kPiece);
}

bool SocketTransport::hasEnded() const {
    return m_socket->state() == QTcpSocket::UnconnectedState && m_socket->bytesAvailable() == 0;
}

QString SocketTransport::reason() const {
    return m_socket->errorString();
}

void SocketTransport::leave() {
    disconnect(m_socket, nullptr, this, nullptr);
    if (m_socket->state() == QTcpSocket::ConnectedState) {
        m_socket->flush();
        m_socket->disconnectFromHost();
    }
    if (m_socket->state() != QTcpSocket::ClosingState) {
        delete this;
        return;
    }
    connect(m_socket, &QTcpSocket::disconnected, this, &QObject::deleteLater);
    linger();
}

} // namespace palvant::rtmp
