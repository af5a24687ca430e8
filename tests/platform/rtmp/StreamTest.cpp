#include "platform/rtmp/Stream.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"

#include "support/SlowLine.h"
#include "support/Suite.h"

namespace palvant::rtmp {

// Tests streams with a server that notes each request, and sends what is published to all who play it.
class StreamTest : public QObject {
    Q_OBJECT

private slots:
    void init();
    void relays();
    void steers();
    void playsAgain();
    void outlivesTheConnection();
    void tellsHowMuchWaits();
    void sendsPicturesWithTheNextRequest();
    void sendsPicturesOnWhenAnswersTakeLonger();

private:
    void serve(Peer *peer);

    std::unique_ptr<Server> m_server;
    std::unique_ptr<Connection> m_connection;
    Peer *m_peer = nullptr;
    QMap<QString, QList<PeerStream *>> m_players;
    QStringList m_requests;
};

void StreamTest::init() {
    m_players.clear();
    m_requests.clear();
    m_server = std::make_unique<Server>();
    QVERIFY(m_server->listen());
    connect(m_server.get(), &Server::requested, this, &StreamTest::serve);
    m_connection = std::make_unique<Connection>();
    m_connection->open(QString("rtmp://localhost:%1/a").arg(m_server->port()));
}

void StreamTest::serve(Peer *peer) {
    m_peer = peer;
    const auto note = [this](const QString &request) { m_requests += request; };
    connect(peer, &Peer::published, this, [=, this](PeerStream *stream, const QString &kind) {
        note("publish " + stream->name() + ' ' + kind);
        connect(stream, &PeerStream::received, this, [=, this](const Message &message) {
            for (PeerStream *player : m_players[stream->name()])
                player->send(message.type, message.time, message.body);
        });
        connect(stream, &PeerStream::dataReceived, this,
                [=, this](const QString &name, const QVariantList &values, quint32 time) {
                    for (PeerStream *player : m_players[stream->name()])
                        player->sendData(name, values, time);
                });
        stream->report("NetStream.Publish.Start");
    });
    connect(peer, &Peer::played, this, [=, this](PeerStream *stream, double start) {
        note(QString("play %1 from %2").arg(stream->name()).arg(start));
        connect(stream, &PeerStream::paused, this, [=](bool paused, double seconds) {
            note(QString("%1 at %2").arg(paused ? "pause" : "resume").arg(seconds));
        });
        connect(stream, &PeerStream::sought, this,
                [=](double seconds) { note(QString("seek %1").arg(seconds)); });
        connect(stream, &PeerStream::closed, this, [=, this, name = stream->name()] {
            m_players[name].removeAll(stream);
            note("close " + name);
        });
        m_players[stream->name()] += stream;
        stream->report("NetStream.Play.Start", "now");
    });
    peer->accept();
}

static QString text(const Message &message) {
    return QString("%1 at %2: %3")
        .arg(int(message.type))
        .arg(message.time)
        .arg(QString::fromLatin1(message.body.left(5)));
}

void StreamTest::relays() {
    Stream player(m_connection.get());
    QStringList events;
    connect(&player, &Stream::reported, this,
            [&](const Status &status) { events += status.code + ' ' + status.description; });
    connect(&player, &Stream::received, this, [&](const Message &message) { events += text(message); });
    connect(&player, &Stream::dataReceived, this,
            [&](const QString &name, const QVariantList &values, quint32 time) {
                events += QString("%1 at %2: %3").arg(name).arg(time).arg(values.value(1).toInt());
            });
    player.receiveVideo(false);
    player.play("s");
    QTRY_COMPARE(events, QStringList{"NetStream.Play.Start now"});
    events.clear();

    // All of this happens before the server has given the stream its number.
    Stream publisher(m_connection.get());
    publisher.send(MessageType::Audio, 0, "lost: nothing is published yet");
    publisher.publish("s", "record");
    publisher.send(MessageType::Audio, 20, "one");
    publisher.send(MessageType::Video, 30, "not wanted");
    publisher.sendData("onText", {"a", 7}, 40);
    publisher.send(MessageType::Audio, 0x1000000, QByteArray(100000, 'x'));
    QTRY_COMPARE(events, (QStringList{"8 at 20: one", "onText at 40: 7", "8 at 16777216: xxxxx"}));
    QCOMPARE(m_requests, (QStringList{"play s from -2", "publish s record"}));
    QCOMPARE(player.bytes().audio, 100003u);
    QCOMPARE(player.bytes().video, 0u);
    QVERIFY(player.bytes().data > 0);
    QCOMPARE(player.time(), 0x1000000u);

    player.receiveVideo(true);
    player.receiveAudio(false);
    m_connection->call("barrier");
    QSignalSpy calls(m_peer, &Peer::called);
    QTRY_COMPARE(calls.size(), 1);
    events.clear();
    publisher.send(MessageType::Audio, 50, "not wanted");
    publisher.send(MessageType::Video, 60, "two");
    QTRY_COMPARE(events, QStringList{"9 at 60: two"});
}

void StreamTest::steers() {
    Stream stream(m_connection.get());
    stream.pause(); // nothing plays yet
    stream.play("s", 1.5);
    stream.pause();
    stream.resume();
    stream.seek(12.25);
    stream.close();
    stream.play("t", 0);
    stream.seek(1);
    QTRY_VERIFY(m_requests.contains("seek 1"));
    QCOMPARE(m_requests, (QStringList{"play t from 0", "seek 1"}));

    m_requests.clear();
    m_players["t"].first()->send(MessageType::Audio, 2500, "a");
    QTRY_COMPARE(stream.time(), 2500u);
    stream.pause();
    stream.resume();
    stream.close();
    QTRY_COMPARE(m_requests, (QStringList{"pause at 2.5", "resume at 2.5", "close t"}));
}

// Messages of the old stream that are still on their way don't get into the new one.
void StreamTest::playsAgain() {
    Stream stream(m_connection.get());
    QStringList events;
    connect(&stream, &Stream::received, this, [&](const Message &message) { events += text(message); });
    stream.play("old");
    QTRY_COMPARE(m_players["old"].size(), 1);
    m_players["old"].first()->send(MessageType::Audio, 1, "old");
    stream.play("new");
    QTRY_COMPARE(m_players["new"].size(), 1);
    m_players["new"].first()->send(MessageType::Audio, 2, "new");
    QTRY_COMPARE(events, QStringList{"8 at 2: new"});
    QVERIFY(m_players["old"].isEmpty());
    QCOMPARE(stream.bytes().audio, 3u);
}

void StreamTest::outlivesTheConnection() {
    Stream stream(m_connection.get());
    QStringList codes;
    connect(&stream, &Stream::reported, this, [&](const Status &status) { codes += status.code; });
    stream.publish("s");
    QTRY_COMPARE(codes, QStringList{"NetStream.Publish.Start"});
    m_peer->hangUp();
    QTRY_VERIFY(!m_connection->isConnected());
    stream.send(MessageType::Audio, 0, "a");
    stream.play("s");
    stream.seek(1);
    stream.close();

    // The same stream can be used again when there is a connection.
    m_connection->open(m_connection->url());
    stream.play("s");
    QTRY_COMPARE(codes, (QStringList{"NetStream.Publish.Start", "NetStream.Play.Start"}));
    m_connection.reset();
    stream.seek(1);
    stream.play("s");
    stream.close();
}

void StreamTest::tellsHowMuchWaits() {
    test::SlowLine line(m_server->port());
    m_connection->open(QString("rtmp://localhost:%1/a").arg(line.port()));
    Stream stream(m_connection.get());
    stream.publish("s");
    QTRY_VERIFY(m_requests.contains("publish s live"));
    QTRY_COMPARE(stream.unsent(), 0);

    line.block(true);
    for (int i = 0; i < 20; ++i)
        stream.send(MessageType::Video, i, QByteArray(1 << 20, 'x'));
    QTest::qWait(100);
    QVERIFY(stream.unsent() > 15 << 20); // the system has taken the rest

    line.block(false);
    QTRY_COMPARE(stream.unsent(), 0);
}

// Over HTTP, all data waits for the next request. On a quick line this doesn't mean that there is too much.
void StreamTest::sendsPicturesWithTheNextRequest() {
    m_connection->open(QString("rtmpt://localhost:%1/a").arg(m_server->port()));
    Stream published(m_connection.get()), played(m_connection.get());
    played.play("s");
    published.publish("s");
    QTRY_VERIFY(m_requests.contains("publish s live"));
    QSignalSpy arrived(&played, &Stream::received);
    published.send(MessageType::Video, 0, QByteArray(100'000, 'x')); // shows how quick the line is
    QTRY_COMPARE(arrived.size(), 1);
    published.send(MessageType::Video, 1, QByteArray(4000, 'x'));
    QCOMPARE(published.unsent(), 0);
    QTRY_COMPARE(arrived.size(), 2);
}

// Over HTTP, a participant can go from one network to another.
void StreamTest::sendsPicturesOnWhenAnswersTakeLonger() {
    test::SlowLine line(m_server->port());
    m_connection->open(QString("rtmpt://localhost:%1/a").arg(line.port()));
    Stream published(m_connection.get());
    published.publish("s");
    QTRY_VERIFY(m_requests.contains("publish s live"));
    // Sends one picture after the other for a second, and returns whether there was time for nearly all. On a
    // busy computer, some answers take longer.
    const auto sendsMost = [&] {
        int sent = 0;
        for (int i = 0; i < 25; ++i) {
            if (published.unsent() < 2048) {
                published.send(MessageType::Video, i, QByteArray(3000, 'x'));
                ++sent;
            }
            QTest::qWait(40);
        }
        return sent > 20;
    };
    // At first, this could also be a line that carries less. Now and then the first requests happen to show
    // that it isn't: then the test begins again.
    const auto holdsBackAtFirst = [&] {
        line.delay = 0;
        if (!sendsMost())
            return false;
        line.delay = 250;
        return !sendsMost();
    };
    QTRY_VERIFY(holdsBackAtFirst());
    QTRY_VERIFY(sendsMost());
}

} // namespace palvant::rtmp

using palvant::rtmp::StreamTest;
PALVANT_SUITE(StreamTest)

#include "StreamTest.moc"
