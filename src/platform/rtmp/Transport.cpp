#include "platform/rtmp/Transport.h"

#include "platform/rtmp/Address.h"
#include "platform/rtmp/SocketTransport.h"
#include "platform/rtmp/TunnelTransport.h"

#include <QCoreApplication>
#include <QHostInfo>
#include <QSslSocket>
#include <QTimer>

namespace palvant::rtmp {

static constexpr std::chrono::seconds kFarewell{5};
static constexpr std::chrono::seconds kMoment{1};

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

QTcpSocket *dial(const Address &server, const QString &nameOrAddress) {
    if (server.protocol == Address::Protocol::Tls) {
        auto *socket = new QSslSocket;
        socket->connectToHostEncrypted(nameOrAddress, server.port, server.host);
        return socket;
    }
    auto *socket = new QTcpSocket;
    socket->connectToHost(nameOrAddress, server.port);
    return socket;
}

// A name can have several addresses, and the first one may lead nowhere, as with IPv6 in some networks. Qt
// would wait for it as long as the whole connection may take. So after a moment all addresses are tried, and
// the first one that answers is kept.
class FirstAnswer final : public Transport {
public:
    explicit FirstAnswer(const Address &server) {
        QTcpSocket *const first = dial(server, server.host);
        add(first);
        QTimer::singleShot(kMoment, this, [=, this] {
            if (m_hasAnswer || first->state() == QTcpSocket::ConnectedState)
                return;
            QHostInfo::lookupHost(server.host, this, [=, this](const QHostInfo &found) {
                if (m_hasAnswer || found.addresses().size() < 2)
                    return;
                for (const QHostAddress &address : found.addresses())
                    add(dial(server, address.toString()));
            });
        });
    }

    void write(const QByteArray &bytes) override {
        if (!m_hasAnswer)
            m_greeting += bytes;
        for (Transport *line : std::as_const(m_lines))
            line->write(bytes);
    }
    QByteArray read() override {
        QByteArray bytes;
        for (qsizetype i = 0; i < m_lines.size() && bytes.isEmpty(); ++i) {
            bytes = m_lines[i]->read();
            if (!bytes.isEmpty() && !std::exchange(m_hasAnswer, true))
                keep(m_lines.takeAt(i));
        }
        return bytes;
    }
    qsizetype unsent() const override { return m_lines.first()->unsent(); }
    bool isFree() override { return m_lines.first()->isFree(); }
    bool hasEnded() const override { return std::ranges::all_of(m_lines, &Transport::hasEnded); }
    QString reason() const override { return m_lines.first()->reason(); }
    void leave() override {
        keep(nullptr);
        delete this;
    }

private:
    void add(QTcpSocket *socket) {
        m_lines += new SocketTransport(socket);
        connect(m_lines.last(), &Transport::changed, this, &Transport::changed);
        connect(m_lines.last(), &Transport::freed, this, &Transport::freed);
        m_lines.last()->write(m_greeting);
    }
    void keep(Transport *chosen) {
        for (Transport *line : std::exchange(m_lines, {chosen}))
            line->leave();
    }

    QList<Transport *> m_lines;
    QByteArray m_greeting;
    bool m_hasAnswer = false;
};

} // namespace

Transport *Transport::to(const QString &url) {
    const auto address = Address::parse(url);
    if (!address)
        return new Nowhere;
    if (address->protocol == Address::Protocol::Http)
        return new TunnelTransport(address->host, address->port);
    return new FirstAnswer(*address);
}

void Transport::linger() {
    setParent(QCoreApplication::instance());
    QTimer::singleShot(kFarewell, this, &QObject::deleteLater);
}

} // namespace palvant::rtmp
