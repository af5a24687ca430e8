#include "platform/rtmp/Transport.h"

#include "platform/rtmp/Address.h"
#include "platform/rtmp/SocketTransport.h"
#include "platform/rtmp/TunnelTransport.h"

#include <QCoreApplication>
#include <QSslSocket>
#include <QTimer>

namespace palvant::rtmp {

static constexpr std::chrono::seconds kFarewell{5};

namespace {

class Nowhere final : public Transport {
    void write(const QByteArray &) override {}
    QByteArray read() override { return {}; }
    qsizetype unsent() const override { return 0; }
    bool isFree() override { return true; }
    bool hasEnded() const override { return true; }
    QString reason() const override { return "This address makes no sense"; }
    void leave() override { delete this; }
};

} // namespace

Transport *Transport::to(const QString &url) {
    const auto address = Address::parse(url);
    if (!address)
        return new Nowhere;
    if (address->protocol == Address::Protocol::Http)
        return new TunnelTransport(address->host, address->port);
    if (address->protocol == Address::Protocol::Tls) {
        auto *socket = new QSslSocket;
        socket->connectToHostEncrypted(address->host, address->port);
        return new SocketTransport(socket);
    }
    auto *socket = new QTcpSocket;
    socket->connectToHost(address->host, address->port);
    return new SocketTransport(socket);
}

void Transport::linger() {
    setParent(QCoreApplication::instance());
    QTimer::singleShot(kFarewell, this, &QObject::deleteLater);
}

} // namespace palvant::rtmp
