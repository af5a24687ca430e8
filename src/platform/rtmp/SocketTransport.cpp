#include "platform/rtmp/SocketTransport.h"

#include <QNetworkInterface>
#include <QNetworkProxy>
#include <QSslSocket>

#ifdef Q_OS_LINUX
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#endif

namespace palvant::rtmp {

static constexpr qint64 kPiece = 1 << 16;
static constexpr std::chrono::milliseconds kLook{5}; // between two looks at a full line

static bool isHere(const QHostAddress &address) {
    return QNetworkInterface::allAddresses().contains(address);
}

// Ends the line when the address from which it comes has gone, and the server answers at another one, as when
// somebody pulls the cable and goes on by Wi-Fi. While it doesn't, the same address may come back: a
// company's server may be in reach only through a VPN, which is away for a moment.
static void followAddress(QTcpSocket *socket) {
    if (!isHere(socket->localAddress())) // behind some proxies, the address is the proxy's
        return;
    auto *other = new QTcpSocket(socket); // no data goes over it
    other->setProxy(QNetworkProxy::NoProxy);
    auto *look = new QTimer(socket);
    look->callOnTimeout(other, [=] {
        const bool hasGone = !isHere(socket->localAddress());
        if (hasGone && other->state() == QTcpSocket::ConnectedState)
            return socket->abort();
        other->abort();
        if (hasGone)
            other->connectToHost(socket->peerAddress(), socket->peerPort());
    });
    QObject::connect(socket, &QTcpSocket::disconnected, look, &QTimer::stop);
    look->start(std::chrono::seconds(1));
}

static void prepare(QTcpSocket *socket) {
    // Behind a proxy, the line belongs to another socket inside of this one. When the system gives the line
    // up, Qt keeps that to itself.
    const QList<QTcpSocket *> inner = socket->findChildren<QTcpSocket *>();
    const QTcpSocket *line = inner.isEmpty() ? socket : inner.last();
    const auto end = [socket](QTcpSocket::SocketError error) {
        if (error == QTcpSocket::SocketTimeoutError)
            socket->abort();
    };
    QObject::connect(line, &QTcpSocket::errorOccurred, socket, end, Qt::QueuedConnection);
    followAddress(socket);
    // Without this, a small message waits until the one before is confirmed, which takes 40 ms each time.
    socket->setSocketOption(QTcpSocket::LowDelayOption, 1);
    // When a phone loses its network, neither end is told. So the system has to ask, and to give up in time.
    socket->setSocketOption(QTcpSocket::KeepAliveOption, 1);
#ifdef Q_OS_LINUX
    const auto set = [&](int option, int value) {
        setsockopt(int(line->socketDescriptor()), IPPROTO_TCP, option, &value, sizeof value);
    };
    set(TCP_KEEPIDLE, 10);
    set(TCP_KEEPINTVL, 5);
    set(TCP_USER_TIMEOUT, int(Transport::patience.count()));
    // While the line stops, the system tries again after ever longer pauses. Without this limit, the line
    // could stop for 10 seconds and nothing would come through for 19.
    constexpr int kLongestPause = 44; // TCP_RTO_MAX_MS; Linux knows it since version 6.15
    set(kLongestPause, 3000);
    set(TCP_NOTSENT_LOWAT, 16384); // other data waits in this program, where unsent() counts it
#endif
}

SocketTransport::SocketTransport(QTcpSocket *socket) : m_socket(socket) {
    m_socket->setParent(this);
    connect(m_socket, &QTcpSocket::readyRead, this, &Transport::changed);
    connect(m_socket, &QTcpSocket::stateChanged, this, &Transport::changed);
    if (m_socket->state() == QTcpSocket::ConnectedState)
        prepare(m_socket);
    else
        connect(m_socket, &QTcpSocket::connected, this, [this] { prepare(m_socket); });

    m_full.setSingleShot(true);
    m_full.setTimerType(Qt::PreciseTimer);
    connect(&m_full, &QTimer::timeout, this, &Transport::freed);
    m_stalled.setSingleShot(true);
    connect(&m_stalled, &QTimer::timeout, m_socket, &QTcpSocket::abort);
    if (auto *tls = qobject_cast<QSslSocket *>(m_socket)) // it takes all data at once, and sends it later
        connect(tls, &QSslSocket::encryptedBytesWritten, this, &SocketTransport::watch);
    else
        connect(m_socket, &QTcpSocket::bytesWritten, this, &SocketTransport::watch);
}

void SocketTransport::write(const QByteArray &bytes) {
    if (m_socket->isOpen()) // it is closed if it was given up
        m_socket->write(bytes);
    if (!m_stalled.isActive())
        watch();
}

void SocketTransport::watch() {
    if (unsent() > 0)
        return m_stalled.start(patience);
    m_stalled.stop();
    emit freed();
}

QByteArray SocketTransport::read() {
    return m_socket->isOpen() ? m_socket->read(std::min(kPiece, m_socket->bytesAvailable())) : QByteArray();
}

qsizetype SocketTransport::unsent() const {
    const auto *tls = qobject_cast<QSslSocket *>(m_socket);
    return m_socket->bytesToWrite() + (tls ? tls->encryptedBytesToWrite() : 0);
}

bool SocketTransport::isFree() {
    m_socket->flush();
    if (unsent() > 0)
        return false;
    if (m_window.isOpen(m_socket->socketDescriptor()))
        return true;
    m_full.start(kLook);
    return false;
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
