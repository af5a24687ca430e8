#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "platform/rtmp/SocketTransport.h"
#include "platform/rtmp/Stream.h"

#include "support/Suite.h"

#include <fcntl.h>
#include <sched.h>

namespace palvant::rtmp {

using Script = std::function<void(Connection &)>;

class ConnectionTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase();
    void init();
    void cleanup();
    void connects_data();
    void connects();
    void callsInBothDirections_data();
    void callsInBothDirections();
    void endsOnce_data();
    void endsOnce();
    void givesUpASilentServer();
    void passesADeadAddress();
    void noticesThatTheNetworkIsLost();
    void givesUpAServerThatStopsReading_data();
    void givesUpAServerThatStopsReading();
    void endsOpenCalls();
    void survivesItsDeletion_data();
    void survivesItsDeletion();
    void opensAgain();

private:
    QString url(const QString &protocol = "rtmp") const;
    void listenWithTls();
    void open(Connection &connection);

    QTemporaryDir m_directory;
    QSslConfiguration m_tls;
    const QSslConfiguration m_plain = QSslConfiguration::defaultConfiguration();
    const std::chrono::milliseconds m_patience = Transport::patience;
    std::unique_ptr<Server> m_server;
    QPointer<Peer> m_peer; // it deletes itself when the connection has ended
    QStringList m_codes;
};

static const QString kSuccess = "NetConnection.Connect.Success";
static const QString kClosed = "NetConnection.Connect.Closed";
static const QString kFailed = "NetConnection.Connect.Failed";
static const QString kRejected = "NetConnection.Connect.Rejected";

// Makes an authority for these tests, and a certificate from it for this computer.
void ConnectionTest::initTestCase() {
    const auto openssl = [this](const QString &arguments) {
        QProcess process;
        process.setWorkingDirectory(m_directory.path());
        process.start("openssl", arguments.split(' '));
        return process.waitForFinished() && process.exitCode() == 0;
    };
    QVERIFY(
        openssl("req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=authority -keyout ca.key -out ca.pem"));
    QVERIFY(openssl("req -newkey rsa:2048 -nodes -subj /CN=localhost -keyout server.key -out server.csr"));
    QFile names(m_directory.filePath("names"));
    QVERIFY(names.open(QFile::WriteOnly) && names.write("subjectAltName=DNS:localhost") > 0);
    names.close();
    QVERIFY(
        openssl("x509 -req -in server.csr -CA ca.pem -CAkey ca.key -CAcreateserial -days 2 -extfile names "
                "-out server.pem"));
    QFile key(m_directory.filePath("server.key"));
    QVERIFY(key.open(QFile::ReadOnly));
    m_tls = QSslConfiguration::defaultConfiguration();
    m_tls.setLocalCertificate(QSslCertificate::fromPath(m_directory.filePath("server.pem")).value(0));
    m_tls.setPrivateKey(QSslKey(&key, QSsl::Rsa));
}

void ConnectionTest::init() {
    m_codes.clear();
    m_peer = nullptr;
    m_server = std::make_unique<Server>();
    QVERIFY(m_server->listen());
    connect(m_server.get(), &Server::requested, this, [this](Peer *peer) { m_peer = peer; });
}

void ConnectionTest::cleanup() {
    QSslConfiguration::setDefaultConfiguration(m_plain);
    Transport::patience = m_patience;
}

// Listens with a certificate that the client trusts until the test ends.
void ConnectionTest::listenWithTls() {
    QVERIFY(m_server->listen(0, m_tls));
    QSslConfiguration trusting = m_plain;
    trusting.addCaCertificates(m_directory.filePath("ca.pem"));
    QSslConfiguration::setDefaultConfiguration(trusting);
}

QString ConnectionTest::url(const QString &protocol) const {
    return QString("%1://localhost:%2/app/b/room$1?a=b").arg(protocol).arg(m_server->port());
}

// Opens a connection, and waits until it is accepted.
void ConnectionTest::open(Connection &connection) {
    connect(&connection, &Connection::reported, this,
            [this](const Status &status) { m_codes += status.code; });
    connection.open(url());
    QTRY_VERIFY(m_peer);
    m_peer->accept();
    QTRY_VERIFY(connection.isConnected());
}

void ConnectionTest::connects_data() {
    QTest::addColumn<QString>("protocol");
    for (const char *protocol : {"rtmp", "RTMP", "rtmpt", "rtmps"})
        QTest::newRow(protocol) << protocol;
}

void ConnectionTest::connects() {
    QFETCH(QString, protocol);
    if (protocol == "rtmps")
        listenWithTls();
    Connection connection;
    QSignalSpy reports(&connection, &Connection::reported);
    const QVariantList arguments{QVariant(QVariantList{QVariant(QVariantList{"a", 1.})}), true};
    connection.open(url(protocol), arguments);
    QVERIFY(reports.isEmpty());
    QTRY_VERIFY(m_peer);
    QCOMPARE(m_peer->url(), url(protocol));
    QCOMPARE(m_peer->commandObject().value("app"), "app/b/room$1");
    QCOMPARE(m_peer->arguments(), arguments);
    QVERIFY(!connection.isConnected());

    m_peer->accept({{"application", "x"}});
    QTRY_COMPARE(reports.size(), 1);
    const auto status = reports.first().first().value<Status>();
    QCOMPARE(status.code, kSuccess);
    QCOMPARE(status.info.value("application"), "x");

    // More bytes than fit into one HTTP request, one window and one chunk.
    const QByteArray large(3000000, 'x');
    QByteArray back;
    connect(m_peer, &Peer::called, this, [](const Call &call) { call.answer(call.arguments.value(0)); });
    connection.call("echo", {large}, [&](const QVariant &answer) { back = answer.toByteArray(); });
    QTRY_COMPARE(back.size(), large.size());

    // Sound goes out between the chunks of pictures. Both arrive complete.
    QMap<MessageType, QByteArrayList> sent, received;
    connect(m_peer, &Peer::published, this, [&](PeerStream *stream) {
        connect(stream, &PeerStream::received, this,
                [&](const Message &message) { received[message.type] += message.body; });
    });
    Stream stream(&connection);
    stream.publish("s");
    for (int i = 0; i < 20; ++i) {
        sent[MessageType::Video] += QByteArray(100000 + i, char('a' + i));
        sent[MessageType::Audio] += QByteArray(50 + i, char('A' + i));
        for (const MessageType type : {MessageType::Video, MessageType::Audio})
            stream.send(type, i, sent[type].last());
    }
    QTRY_COMPARE(received, sent);

    // Calls that were made just before the end still arrive, in their order. The first one is large.
    QStringList calls;
    connect(m_peer, &Peer::called, this, [&](const Call &call) { calls += call.method; });
    QSignalSpy closed(m_peer, &Peer::closed);
    connection.call("file", {large});
    connection.call("bye");
    connection.close();
    QTRY_COMPARE(closed.size(), 1);
    QCOMPARE(calls, QStringList({"file", "bye"}));
    QCOMPARE(reports.size(), 2);
}

void ConnectionTest::callsInBothDirections_data() {
    QTest::addColumn<int>("encoding");
    QTest::newRow("AMF 0") << 0;
    QTest::newRow("AMF 3") << 3;
}

void ConnectionTest::callsInBothDirections() {
    QFETCH(int, encoding);
    constexpr int count = 10000;
    const QVariantMap object{{"a", QVariantList{"b", 1.5}}};

    Connection connection;
    connection.setClient([&](const QString &method, const QVariantList &arguments) -> QVariant {
        if (method == "fail")
            throw std::runtime_error("no such method");
        return arguments.value(0).toInt() + 1;
    });
    connection.open(url());
    int answers = 0, failures = 0;
    for (int i = 0; i < count; ++i)
        connection.call(
            "double", {i, object}, [&, i](const QVariant &answer) { answers += answer.toInt() == 2 * i; },
            [&, i](const QVariant &error) { failures += error.toMap().value("code") == i; });
    QTRY_VERIFY(m_peer);

    // The server answers after each hundred calls, the latest one first. It refuses every tenth call.
    QList<Call> open;
    connect(m_peer, &Peer::called, this, [&](const Call &call) {
        open.append(call);
        if (open.size() < 100)
            return;
        while (!open.isEmpty()) {
            const Call latest = open.takeLast();
            const int i = latest.arguments.value(0).toInt();
            QCOMPARE(latest.arguments.value(1), object);
            if (i % 10 == 0)
                latest.fail(QVariantMap{{"code", i}});
            latest.answer(2 * i);
        }
    });
    m_peer->accept({{"objectEncoding", encoding}});
    int served = 0, absent = 0;
    for (int i = 0; i < count; ++i)
        m_peer->call("next", {i}, [&, i](const QVariant &answer) { served += answer.toInt() == i + 1; });
    m_peer->call("fail", {}, [&](const QVariant &answer) { absent += !answer.isValid(); });

    QTRY_COMPARE(answers + failures, count);
    QCOMPARE(failures, count / 10);
    QTRY_COMPARE(absent, 1);
    QCOMPARE(served, count);
}

// Each row plays one way in which a connection can end. The codes are all that the connection reports.
void ConnectionTest::endsOnce_data() {
    QTest::addColumn<Script>("script");
    QTest::addColumn<QStringList>("codes");

    const auto open = [](const QString &address) {
        return [address](Connection &connection) { connection.open(address); };
    };
    const auto whenRequested = [this](std::function<void(Connection &, Peer *)> act,
                                      const QString &protocol = "rtmp") {
        return [=, this](Connection &connection) {
            connect(m_server.get(), &Server::requested, &connection,
                    [=, &connection](Peer *peer) { act(connection, peer); });
            connection.open(url(protocol));
        };
    };
    const auto whenItStands = [=](std::function<void(Connection &, Peer *)> act,
                                  const QString &protocol = "rtmp") {
        return whenRequested(
            [=](Connection &connection, Peer *peer) {
                connect(&connection, &Connection::reported, &connection,
                        [=, &connection](const Status &status) {
                            if (status.code == kSuccess)
                                act(connection, peer);
                        });
                peer->accept();
            },
            protocol);
    };
    const auto greetedWith = [](const QByteArray &bytes, const QString &protocol = "rtmp") {
        return [=](Connection &connection) {
            auto *server = new QTcpServer(&connection);
            server->listen(QHostAddress::LocalHost);
            connect(server, &QTcpServer::newConnection, &connection, [=] {
                QTcpSocket *socket = server->nextPendingConnection();
                socket->write(bytes);
                connect(socket, &QTcpSocket::readyRead, socket, &QTcpSocket::disconnectFromHost);
            });
            connection.open(QString("%1://127.0.0.1:%2/a").arg(protocol).arg(server->serverPort()));
        };
    };
    const auto row = [](const char *name, const Script &script, const QStringList &codes) {
        QTest::newRow(name) << script << codes;
    };

    row("we close", whenItStands([](Connection &connection, Peer *) { connection.close(); }),
        {kSuccess, kClosed});
    row("we close twice", whenItStands([](Connection &connection, Peer *) {
            connection.close();
            connection.close();
        }),
        {kSuccess, kClosed});
    row("the server hangs up", whenItStands([](Connection &, Peer *peer) { peer->hangUp(); }),
        {kSuccess, kClosed});
    row("the server hangs up, over HTTP",
        whenItStands([](Connection &, Peer *peer) { peer->hangUp(); }, "rtmpt"), {kSuccess, kClosed});
    row("in the middle of a message", whenItStands([](Connection &, Peer *peer) {
            peer->hangUp(QByteArray::fromHex("03 000000 000100 14 00000000 02"));
        }),
        {kSuccess, kClosed});
    row("garbage", whenItStands([](Connection &, Peer *peer) { peer->write(QByteArray(100, char(0xff))); }),
        {kSuccess, kClosed});
    row("the server says that it closes", whenItStands([](Connection &, Peer *peer) {
            peer->call("onStatus", {QVariantMap{{"code", kClosed}}});
            peer->hangUp();
        }),
        {kSuccess, kClosed});

    row("closed while connecting",
        [this](Connection &connection) {
            connection.open(url());
            connection.close();
        },
        {kClosed});
    row("closed before any failure",
        [=](Connection &connection) {
            open("nonsense")(connection);
            connection.close();
        },
        {kClosed});
    row("closed when the server doesn't answer",
        whenRequested([](Connection &connection, Peer *) { connection.close(); }), {kClosed});

    row("refused", whenRequested([](Connection &, Peer *peer) { peer->reject("no"); }), {kRejected});
    row("refused with a code of its own", whenRequested([](Connection &, Peer *peer) {
            peer->reject("no", {{"code", "NetConnection.Connect.InvalidApp"}});
        }),
        {kRejected});
    row("hangs up without an answer", whenRequested([](Connection &, Peer *peer) { peer->hangUp(); }),
        {kFailed});
    row("hangs up while greeting", greetedWith('\3' + QByteArray(2000, 'a')), {kFailed});
    row("speaks another protocol", greetedWith("HTTP/1.1 400 Bad Request\r\n\r\n"), {kFailed});
    row("no tunnel", greetedWith("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n", "rtmpt"), {kFailed});
    row("no TLS", greetedWith("\3", "rtmps"), {kFailed});
    row("a certificate that nobody trusts",
        [this](Connection &connection) {
            m_server->listen(0, m_tls);
            connection.open(url("rtmps"));
        },
        {kFailed});
    row("nobody listens",
        [this](Connection &connection) {
            const QString address = url();
            m_server->close();
            connection.open(address);
        },
        {kFailed});
    for (const char *address : {"", "nonsense", "http://localhost/a", "rtmp:///a", "rtmp://localhost:99999/a",
                                "rtmp://local host/a"})
        row(address, open(address), {kFailed});
}

void ConnectionTest::endsOnce() {
    QFETCH(Script, script);
    QFETCH(QStringList, codes);
    Connection connection;
    connect(&connection, &Connection::reported, this, [&](const Status &status) {
        m_codes += status.code;
        QCOMPARE(connection.isConnected(), status.code == kSuccess);
    });
    script(connection);
    QVERIFY(m_codes.isEmpty());
    QTRY_COMPARE(m_codes, codes);

    // Nothing more is reported while another connection is made and refused.
    Server server;
    QVERIFY(server.listen());
    Connection other;
    connect(&server, &Server::requested, &other, [](Peer *peer) { peer->reject("no"); });
    QSignalSpy reports(&other, &Connection::reported);
    other.open(QString("rtmp://localhost:%1/a").arg(server.port()));
    QTRY_COMPARE(reports.size(), 1);
    QCOMPARE(m_codes, codes);
}

void ConnectionTest::givesUpASilentServer() {
    Transport::patience = std::chrono::milliseconds(200);
    Connection connection;
    connect(&connection, &Connection::reported, this,
            [this](const Status &status) { m_codes += status.code; });
    connection.open(url()); // nobody accepts it
    QTRY_COMPARE(m_codes, QStringList{kFailed});
}

// Where IPv6 leads nowhere, the first address of a name never answers. Here, it is a listener that has no
// room for another connection.
void ConnectionTest::passesADeadAddress() {
    const QList<QHostAddress> addresses = QHostInfo::fromName("localhost").addresses();
    if (addresses.size() < 2)
        QSKIP("On this computer, localhost has only one address");
    QTcpServer dead;
    dead.setListenBacklogSize(0);
    QVERIFY(dead.listen(addresses.first(), m_server->port()));
    dead.pauseAccepting();
    QTcpSocket waiting;
    waiting.connectToHost(addresses.first(), m_server->port());
    QTRY_COMPARE(waiting.state(), QTcpSocket::ConnectedState);
    Connection connection;
    open(connection);
}

// The test has a network of its own, whose addresses come and go.
void ConnectionTest::noticesThatTheNetworkIsLost() {
    const int usual = ::open("/proc/self/ns/net", O_RDONLY | O_CLOEXEC);
    const auto goBack = qScopeGuard([usual] {
        setns(usual, CLONE_NEWNET);
        ::close(usual);
    });
    if (unshare(CLONE_NEWNET) != 0)
        QSKIP("Only root can make a network");
    const auto ip = [](const QString &arguments) {
        return QProcess::execute("ip", arguments.split(' ')) == 0;
    };
    const QString address = "address %1 10.0.0.%2/32 dev lo";
    QVERIFY(ip("link set lo up"));
    for (const int number : {1, 2, 3})
        QVERIFY(ip(address.arg("add").arg(number)));

    Transport::patience = std::chrono::hours(1);
    QTcpServer server;
    QVERIFY(server.listen(QHostAddress::AnyIPv4));
    const auto connected = [&](const QString &from, const QString &to) {
        auto *socket = new QTcpSocket;
        socket->bind(QHostAddress(from));
        socket->connectToHost(to, server.serverPort());
        auto line = std::make_unique<SocketTransport>(socket);
        return socket->waitForConnected() ? std::move(line) : nullptr;
    };
    const auto paused = connected("10.0.0.3", "10.0.0.1"); // nobody answers at another address
    const auto replaced = connected("10.0.0.2", "127.0.0.1");
    QVERIFY(paused && replaced);

    QTcpServer proxy;
    QVERIFY(proxy.listen(QHostAddress("10.0.0.1")));
    connect(&proxy, &QTcpServer::newConnection, this, [&] {
        QTcpSocket *client = proxy.nextPendingConnection();
        connect(client, &QTcpSocket::readyRead, client, [client] {
            const QByteArray question = client->readAll();
            client->write(question.startsWith("CONNECT") ? QByteArray("HTTP/1.1 200 OK\r\n\r\n")
                          : question.size() == 3         ? QByteArray::fromHex("0500")
                                                         : QByteArray::fromHex("05000001000000000000"));
        });
    });
    Transport::patience = std::chrono::milliseconds(500);
    std::vector<std::unique_ptr<SocketTransport>> behindProxy;
    for (const QNetworkProxy::ProxyType type : {QNetworkProxy::HttpProxy, QNetworkProxy::Socks5Proxy}) {
        auto *socket = new QTcpSocket;
        socket->setProxy({type, "10.0.0.1", proxy.serverPort()});
        socket->connectToHost("portal.invalid", 1935);
        behindProxy.push_back(std::make_unique<SocketTransport>(socket));
        QTRY_COMPARE(socket->state(), QTcpSocket::ConnectedState);
    }

    for (const int number : {1, 2, 3})
        QVERIFY(ip(address.arg("delete").arg(number)));
    QVERIFY(ip("route add 10.0.0.1 dev lo")); // a way on which nobody answers
    QTRY_VERIFY(replaced->hasEnded());
    for (const auto &line : behindProxy) {
        line->write("Is anybody there?");
        QTRY_VERIFY(line->hasEnded());
    }
    for (const int number : {1, 3})
        QVERIFY(ip(address.arg("add").arg(number)));
    server.nextPendingConnection()->write("still here");
    QTRY_VERIFY(paused->read() == "still here");
}

void ConnectionTest::givesUpAServerThatStopsReading_data() {
    QTest::addColumn<QString>("protocol");
    for (const char *protocol : {"rtmp", "rtmpt", "rtmps"})
        QTest::newRow(protocol) << protocol;
}

void ConnectionTest::givesUpAServerThatStopsReading() {
    QFETCH(QString, protocol);
    QTest::failOnWarning(QRegularExpression("^QIODevice"));
    if (protocol == "rtmps")
        listenWithTls();
    // Stands between the client and the server. When the two are connected, it stops reading from the client.
    QTcpServer between;
    bool isStuck = false;
    connect(&between, &QTcpServer::newConnection, this, [&] {
        QTcpSocket *client = between.nextPendingConnection();
        auto *server = new QTcpSocket(client);
        server->connectToHost(QHostAddress::LocalHost, m_server->port());
        client->setReadBufferSize(1000);
        connect(client, &QTcpSocket::readyRead, server, [=, &isStuck] {
            if (!isStuck)
                server->write(client->readAll());
        });
        connect(server, &QTcpSocket::readyRead, client, [=] { client->write(server->readAll()); });
    });
    QVERIFY(between.listen(QHostAddress::LocalHost));

    Transport::patience = std::chrono::seconds(2);
    Connection connection;
    connect(&connection, &Connection::reported, this,
            [this](const Status &status) { m_codes += status.code; });
    connection.open(QString("%1://localhost:%2/a").arg(protocol).arg(between.serverPort()));
    QTRY_VERIFY(m_peer);
    m_peer->accept();
    QTRY_VERIFY(connection.isConnected());
    isStuck = true;
    // More than the system can keep for them, and then a little more, again and again.
    const QByteArray large(10'000'000, 'x');
    for (int i = 0; i < 3; ++i)
        connection.call("say", {large});
    // The server still sends. If it were silent, too, the system itself would end the connection.
    QTimer speaker;
    connect(&speaker, &QTimer::timeout, this, [&] {
        connection.call("say", {"something"});
        if (m_peer)
            m_peer->call("say", {"something"});
    });
    speaker.start(100);
    QTRY_COMPARE(m_codes, (QStringList{kSuccess, kClosed}));
}

void ConnectionTest::endsOpenCalls() {
    Connection connection;
    QStringList events;
    const auto call = [&](const QString &name) {
        connection.call(
            name, {}, [&, name](const QVariant &) { events += name + " answered"; },
            [&, name](const QVariant &error) {
                QCOMPARE(error.toMap().value("code"), "NetConnection.Call.Failed");
                events += name + " failed";
            });
    };
    call("early");
    QVERIFY(events.isEmpty());
    QTRY_COMPARE(events, QStringList{"early failed"});

    open(connection);
    connect(&connection, &Connection::reported, this, [&] { events += "end"; });
    call("one");
    call("two");
    connection.close();
    call("late");
    QTRY_COMPARE(events.size(), 5);
    QCOMPARE(events.mid(1), (QStringList{"one failed", "two failed", "end", "late failed"}));
}

void ConnectionTest::survivesItsDeletion_data() {
    QTest::addColumn<QString>("where");
    for (const char *where : {"success", "call", "answer", "refusal", "stream", "failure", "end"})
        QTest::newRow(where) << where;
}

void ConnectionTest::survivesItsDeletion() {
    QFETCH(QString, where);
    QStringList places;
    auto connection = std::make_unique<Connection>();
    Stream stream(connection.get());
    const auto here = [&](const QString &place) {
        places += place;
        if (place == where)
            connection.reset();
    };
    bool gone = false;
    connect(m_server.get(), &Server::requested, this, [&](Peer *peer) {
        connect(peer, &Peer::closed, this, [&] { gone = true; });
        connect(peer, &Peer::called, peer, [](const Call &call) {
            if (call.method == "answer")
                call.answer({});
            else if (call.method == "refuse")
                call.fail({});
        });
        connect(peer, &Peer::played, peer, [peer](PeerStream *stream) {
            stream->report("NetStream.Play.Start");
            peer->hangUp();
        });
        peer->accept();
        peer->call("call");
    });

    connect(connection.get(), &Connection::reported, this,
            [&](const Status &status) { here(status.code == kSuccess ? "success" : "end"); });
    connection->setClient([&](const QString &method, const QVariantList &) {
        here(method);
        return QVariant();
    });
    connection->open(url());
    connection->call("answer", {}, [&](const QVariant &) { here("answer"); });
    connection->call("refuse", {}, {}, [&](const QVariant &) { here("refusal"); });
    connection->call("wait", {}, {}, [&](const QVariant &) { here("failure"); });
    connect(&stream, &Stream::reported, this, [&] { here("stream"); });
    stream.play("a");

    QTRY_VERIFY(!connection);
    QTRY_VERIFY(gone);
    const QStringList all{"success", "call", "answer", "refusal", "stream", "failure", "end"};
    QCOMPARE(places, all.mid(0, all.indexOf(where) + 1));
}

void ConnectionTest::opensAgain() {
    Connection connection;
    open(connection);
    m_peer = nullptr;
    connection.open(url());
    QVERIFY(!connection.isConnected());
    QTRY_VERIFY(m_peer);
    m_peer->accept();
    QTRY_COMPARE(m_codes, (QStringList{kSuccess, kClosed, kSuccess}));
}

} // namespace palvant::rtmp

using palvant::rtmp::ConnectionTest;
PALVANT_SUITE(ConnectionTest)

#include "ConnectionTest.moc"
