#include "core/connection/ConnectionService.h"
#include "core/connection/ConnectionEvent.h"
#include "core/events/PreloaderEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "platform/rtmp/Server.h"
#include "support/LogLines.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;

namespace {

// A server that answers nobody until the test tells it to.
class Silent : public rtmp::Server {
public:
    QList<rtmp::Peer *> peers;
    QVariantList requests; // for each request its URL and its arguments
    QString address;

    Silent() {
        if (!listen())
            qFatal("no port");
        address = QString("rtmp://127.0.0.1:%1/app/").arg(port());
        connect(this, &rtmp::Server::requested, this, [this](rtmp::Peer *peer) {
            peers += peer;
            requests += {peer->url(), peer->arguments()};
        });
    }
};

} // namespace

class ConnectionServiceTest : public QObject {
    Q_OBJECT

private slots:
    void init() {
        service.emplace();
        results.clear();
        events.clear();
        for (const QString &type : {ConnectionEvent::SUCCESS, ConnectionEvent::FAILED,
                                    ConnectionEvent::REJECTED, ConnectionEvent::CLOSED})
            StaticDispatcher::instance().subscribe(type, this, &ConnectionServiceTest::note);
    }

    void triesAddressesInTurn_data() {
        QTest::addColumn<int>("count");
        QTest::addColumn<int>("rejectedAt"); // when the last address is refused, in seconds; 0: never
        QTest::addColumn<QList<int>>("starts");
        QTest::addColumn<int>("end");
        QTest::newRow("none") << 0 << 0 << QList<int>{} << 0;
        QTest::newRow("one silent") << 1 << 0 << QList<int>{0} << 30;
        QTest::newRow("three silent") << 3 << 0 << QList<int>{0, 10, 20} << 50;
        QTest::newRow("the last one refuses") << 2 << 11 << QList<int>{0, 10} << 41;
        QTest::newRow("the only one refuses") << 1 << 4 << QList<int>{0} << 4;
        QTest::newRow("refuses after its turn") << 1 << 14 << QList<int>{0} << 20;
    }

    void triesAddressesInTurn() {
        QFETCH(int, count);
        QFETCH(int, rejectedAt);
        Silent server;
        QStringList addresses(count, server.address);
        addresses.insert(count / 2, {});
        SteppedClock time;
        int end = -1;
        int now = 0;
        test::LogLines log;
        QList<int> starts;
        const auto countStarts = [&] {
            while (starts.size() < log.lines.filter("Checking url: ").size())
                starts += now;
        };
        service->testConnections(addresses, [&](const QString &address) {
            QVERIFY(address.isNull());
            end = now;
        });
        countStarts();
        while (end < 0 && now < 100) {
            ++now;
            time.step(1000);
            countStarts();
            if (now == rejectedAt) {
                QTRY_COMPARE(server.peers.size(), count);
                server.peers.last()->reject("full");
                QTRY_COMPARE(log.lines.filter("status: Rejected").size(), 1);
            }
        }
        QTEST(starts, "starts");
        QTEST(end, "end");
        time.step(100000);
        QCOMPARE(log.lines.filter("Checking url: ").size(), count);
    }

    void findsTheOneThatAnswers() {
        Silent refusing;
        const QString refused = refusing.address;
        refusing.close();
        Silent silent;
        Silent answering;
        connect(&answering, &rtmp::Server::requested, this, [](rtmp::Peer *peer) { peer->accept(); });
        SteppedClock time;
        const auto keep = [this](const QString &address) { results += address; };
        service->testConnections({silent.address},
                                 [this](const QString &) { results += "of an old search"; });
        service->testConnections({"gopher://127.0.0.1/", refused, silent.address, answering.address}, keep);
        QTRY_COMPARE(silent.peers.size(), 1);
        QVERIFY(answering.peers.isEmpty());
        time.step(10000);
        QTRY_COMPARE(results, QStringList{answering.address});
        const QVariantList arguments{QVariant(QVariantList())};
        QCOMPARE(answering.requests, (QVariantList{answering.address + "connect", arguments}));
        time.step(100000);
        QCOMPARE(results.size(), 1);
    }

    void signsIn() {
        QVERIFY(test::installTexts());
        StaticDispatcher::instance().subscribe(PreloaderEvent::PRELOADER_TEXT, this,
                                               &ConnectionServiceTest::noteText);
        Silent server;
        test::LogLines log;
        const QVariantList values{"7",       "sid-1",   "",   "pass-1",        true,
                                  "event-1", "a phone", "en", "web#4.6.12.181"};
        rtmp::Connection *connection = service->openConnection(server.address, "r1", values);
        QTRY_COMPARE(server.peers.size(), 1);
        const QVariantList arguments{QVariant(QVariantList{QVariant(values)})};
        QCOMPARE(server.requests, (QVariantList{server.address + "r1", arguments}));
        QVERIFY(events.isEmpty());
        server.peers.first()->accept();
        QTRY_COMPARE(events, QStringList{"success Success"});
        QCOMPARE(results,
                 QStringList{QString("Connection to server. Protocol: rtmp, port: %1").arg(server.port())});
        QVERIFY(log.lines.contains("Connecting to url: " + server.address + "r1"));
        for (const QString secret : {"sid-1", "pass-1", "event-1"})
            QVERIFY(log.lines.filter(secret).isEmpty());

        QSignalSpy gone(connection, &QObject::destroyed);
        connection->close();
        QVERIFY(gone.wait(test::patience));
        QCOMPARE(events, (QStringList{"success Success", "closed Closed"}));
    }

    void tellsWhenAConnectionFails_data() {
        QTest::addColumn<std::function<void(rtmp::Peer &)>>("server");
        QTest::addColumn<QString>("event");
        using Does = std::function<void(rtmp::Peer &)>;
        QTest::newRow("rejects") << Does([](rtmp::Peer &peer) { peer.reject("full"); }) << "reject Rejected";
        QTest::newRow("hangs up") << Does([](rtmp::Peer &peer) { peer.hangUp(); }) << "failed Failed";
    }

    void tellsWhenAConnectionFails() {
        QFETCH(std::function<void(rtmp::Peer &)>, server);
        Silent silent;
        QSignalSpy gone(service->openConnection(silent.address, "r1", {}), &QObject::destroyed);
        QTRY_COMPARE(silent.peers.size(), 1);
        server(*silent.peers.first());
        QVERIFY(gone.wait(test::patience));
        QCOMPARE(events.size(), 1);
        QTEST(events.first(), "event");
    }

    void announcesEveryStatus() {
        ConnectionObject object("rtmp://127.0.0.1/");
        QSignalSpy changed(&object, &ConnectionObject::statusChanged);
        object.setStatus(ConnectionObject::Connecting);
        object.setStatus(ConnectionObject::Connecting);
        QCOMPARE(changed.size(), 2);
    }

private:
    void note(const ConnectionEvent &event) { events += event.type() + ' ' + event.object()->statusName(); }
    void noteText(const PreloaderEvent &event) { results += event.text(); }

    std::optional<ConnectionService> service;
    QStringList results;
    QStringList events;
};

PALVANT_SUITE(ConnectionServiceTest)
#include "ConnectionServiceTest.moc"
