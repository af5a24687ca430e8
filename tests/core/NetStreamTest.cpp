#include "core/PlayerType.h"
#include "core/streams/NetStreamEvent.h"
#include "core/streams/NetStreamExtended.h"
#include "lib/events/StaticDispatcher.h"
#include "platform/media/Devices.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "support/Suite.h"

namespace palvant {

// A stream of the room. The server sends what the test tells it to send.
class NetStreamTest : public QObject {
    Q_OBJECT

private slots:
    void init();
    void cleanup();
    void watchesWhetherItPlays();
    void saysNothingWithoutAName();
    void findsVideo_data();
    void findsVideo();
    void testsVideoBytes_data();
    void testsVideoBytes();
    void holdsBackWhatRunsAhead();
    void endsWithTheConnection();
    void listsItsFigures();

private:
    void play(const QString &name = "stream$7");
    void send(quint32 time);
    void take(const NetStreamEvent &event) {
        m_events += event.type() == NetStreamEvent::CHANGED ? event.info()
                    : event.netStream()->playing            ? "plays"
                                                            : "stands";
    }

    std::optional<SteppedClock> m_clock;
    std::unique_ptr<rtmp::Server> m_server;
    std::unique_ptr<rtmp::Connection> m_connection;
    QPointer<rtmp::PeerStream> m_peer;
    std::shared_ptr<NetStreamExtended> m_stream;
    QStringList m_requests;
    QStringList m_events;
};

void NetStreamTest::init() {
    m_clock.emplace();
    media::Devices::instance().use(media::Devices::Kind::None);
    m_events.clear();
    m_requests.clear();
    for (const QString &type : {NetStreamEvent::CHANGED, NetStreamEvent::PLAYING_CHANGED})
        StaticDispatcher::instance().subscribe(type, this, &NetStreamTest::take);
    m_server = std::make_unique<rtmp::Server>();
    QVERIFY(m_server->listen());
    connect(m_server.get(), &rtmp::Server::requested, this, [this](rtmp::Peer *peer) {
        connect(peer, &rtmp::Peer::played, this, [this](rtmp::PeerStream *stream) {
            m_peer = stream;
            m_requests += "play " + stream->name();
            connect(stream, &rtmp::PeerStream::paused, this,
                    [this](bool paused) { m_requests += paused ? "pause" : "resume"; });
            stream->report("NetStream.Play.Start");
        });
        peer->accept();
    });
    m_connection = std::make_unique<rtmp::Connection>();
    m_connection->open(QString("rtmp://localhost:%1/a").arg(m_server->port()));
    QTRY_VERIFY(m_connection->isConnected());
    m_stream = std::make_shared<NetStreamExtended>(m_connection.get());
}

void NetStreamTest::cleanup() {
    m_stream = nullptr;
    PlayerType::setType(PlayerType::MOBILE);
    m_clock.reset();
}

void NetStreamTest::play(const QString &name) {
    m_stream->name = name;
    QSignalSpy reports(m_stream.get(), &NetStreamExtended::reported);
    m_stream->play("stream$7");
    QTRY_COMPARE(reports.size(), 1);
}

// Sends a picture that can't be decoded. The stream's time moves on all the same.
void NetStreamTest::send(quint32 time) {
    m_peer->send(rtmp::MessageType::Video, time, "\x22\xff");
    QTRY_COMPARE(m_stream->time(), time / 1000.);
}

void NetStreamTest::watchesWhetherItPlays() {
    play();
    QCOMPARE(m_events, QStringList{"NetStream.Play.Start"});
    m_clock->step(100);
    QVERIFY(!m_stream->playing); // it needs a second picture to see that time moves on
    send(40);
    m_clock->step(100);
    QVERIFY(m_stream->playing);
    send(140);
    m_clock->step(100);
    m_clock->step(100);
    QVERIFY(!m_stream->playing);
    QCOMPARE(m_events, (QStringList{"NetStream.Play.Start", "plays", "stands"}));

    m_stream->invisible = true;
    send(200);
    m_clock->step(100);
    QVERIFY(!m_stream->playing);
    m_stream->invisible = false;
    send(300);
    m_clock->step(100);
    QVERIFY(m_stream->playing);
    m_stream->close();
    QCOMPARE(m_events.size(), 5);
}

void NetStreamTest::saysNothingWithoutAName() {
    play({});
    m_clock->step(100);
    send(40);
    m_clock->step(100);
    QVERIFY(m_stream->playing);
    QCOMPARE(m_events, QStringList{});
}

void NetStreamTest::findsVideo_data() {
    QTest::addColumn<PlayerType::Type>("kind");
    QTest::addColumn<bool>("atOnce");
    QTest::newRow("phone") << PlayerType::MOBILE << true;
    QTest::newRow("replay") << PlayerType::ONLINE_REPLAY << false;
}

void NetStreamTest::findsVideo() {
    QFETCH(PlayerType::Type, kind);
    QFETCH(bool, atOnce);
    PlayerType::setType(kind);
    play();
    m_clock->step(100);
    QCOMPARE(m_stream->hasVideo, atOnce);
    send(40);
    m_clock->step(100);
    QVERIFY(m_stream->hasVideo);
}

void NetStreamTest::testsVideoBytes_data() {
    QTest::addColumn<bool>("hasVideo");
    QTest::addColumn<int>("ticks");
    QTest::newRow("video") << true << 1;
    QTest::newRow("none") << false << 51;
}

void NetStreamTest::testsVideoBytes() {
    QFETCH(bool, hasVideo);
    QFETCH(int, ticks);
    play();
    QSignalSpy prepared(m_stream.get(), &NetStreamExtended::prepared);
    m_stream->testVideoBytes();
    if (hasVideo)
        send(40);
    m_clock->step((ticks - 1) * 100);
    QCOMPARE(prepared.size(), 0);
    m_clock->step(100);
    QCOMPARE(prepared.size(), 1);
    QCOMPARE(prepared.first().first(), "stream$7");
    QVERIFY(!m_stream->data());
    QTRY_VERIFY(!m_peer);
}

void NetStreamTest::holdsBackWhatRunsAhead() {
    PlayerType::setType(PlayerType::SERVER_RECORD);
    play();
    m_clock->step(100);
    send(100);
    m_clock->step(100);
    for (int i = 1; i <= 3; ++i) {
        QVERIFY(!m_requests.contains("pause"));
        send(600 + i * 100); // half a second ahead
        m_clock->step(100);
    }
    QTRY_COMPARE(m_requests, (QStringList{"play stream$7", "pause"}));
    m_clock->step(490);
    m_clock->step(20);
    QTRY_COMPARE(m_requests.last(), "resume");

    // The stream's time stands still. It counts as playing until the fifth check.
    QSignalSpy reports(m_stream.get(), &NetStreamExtended::reported);
    m_peer->report("NetStream.Unpause.Notify");
    QTRY_COMPARE(reports.size(), 1);
    m_clock->step(390);
    QVERIFY(m_stream->playing);
    m_clock->step(200);
    QVERIFY(!m_stream->playing);
}

void NetStreamTest::endsWithTheConnection() {
    play();
    m_clock->step(100);
    QVERIFY(m_stream->data());
    m_connection->close();
    m_clock->step(100);
    QVERIFY(!m_stream->data());
    QVERIFY(!m_stream->playing);
}

void NetStreamTest::listsItsFigures() {
    const QStringList lines = NetStreamData().toString().split(" \n");
    QCOMPARE(lines.size(), 19);
    QCOMPARE(lines.first(), "audioBufferByteLength: 0");
    QCOMPARE(lines.last(), "videoLossRate: 0");
}

} // namespace palvant

using palvant::NetStreamTest;
PALVANT_SUITE(NetStreamTest)

#include "NetStreamTest.moc"
