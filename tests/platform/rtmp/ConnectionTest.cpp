#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"

#include "support/Suite.h"

namespace palvant::rtmp {

class ConnectionTest : public QObject {
    Q_OBJECT

private slots:
    void init();
    void connects_data();
    void connects();

private:
    void listen(const QString &protocol);

    std::unique_ptr<Server> m_server;
    QString m_url;
};

void ConnectionTest::init() {
    m_server = std::make_unique<Server>();
}

void ConnectionTest::listen(const QString &protocol) {
    QVERIFY(m_server->listen());
    m_url = QString("%1://127.0.0.1:%2/app/room$1").arg(protocol).arg(m_server->port());
}

void ConnectionTest::connects_data() {
    QTest::addColumn<QString>("protocol");
    for (const char *protocol : {"rtmp", "rtmpt"})
        QTest::newRow(protocol) << protocol;
}

void ConnectionTest::connects() {
    QFETCH(QString, protocol);
    listen(protocol);
    Peer *peer = nullptr;
    connect(m_server.get(), &Server::requested, this, [&](Peer *client) {
        peer = client;
        peer->accept();
    });
    Connection connection;
    QStringList codes;
    connect(&connection, &Connection::reported, this, [&](const Status &status) { codes += status.code; });
    const QVariantList arguments{QVariant(QVariantList{QVariant(QVariantList{"a", 1.})}), true};
    connection.open(m_url, arguments);
    QTRY_COMPARE(codes, QStringList{"NetConnection.Connect.Success"});
    QCOMPARE(peer->commandObject().value("app"), "app/room$1");
    QCOMPARE(peer->arguments(), arguments);
    connect(peer, &Peer::called, this, [](const Call &call) { call.answer(call.arguments); });
    QVariant result;
    connection.call("echo", {1, "b"}, [&](const QVariant &answer) { result = answer; });
    QTRY_COMPARE(result, QVariant(QVariantList{1, "b"}));
    connection.close();
    QTRY_COMPARE(codes.size(), 2);
}

} // namespace palvant::rtmp

using palvant::rtmp::ConnectionTest;
PALVANT_SUITE(ConnectionTest)

#include "ConnectionTest.moc"
