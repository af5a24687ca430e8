#include "platform/rtmp/Link.h"

#include "support/Fuzz.h"
#include "support/Suite.h"

namespace palvant::rtmp {

namespace {

// Plays the other end of the connection.
class Wire final : public Transport {
public:
    void write(const QByteArray &bytes) override { sent += bytes; }
    QByteArray read() override { return std::exchange(coming, {}); }
    qsizetype unsent() const override { return 0; }
    bool isFree() override { return room-- > 0; }
    bool hasEnded() const override { return false; }
    QString reason() const override { return {}; }
    void leave() override { delete this; }

    QByteArray coming;
    QByteArray sent;
    int room = 1000; // the line takes so many chunks of pictures
};

} // namespace

class LinkTest : public QObject {
    Q_OBJECT

private slots:
    void init();
    void greets();
    void keepsTheLineGoing_data();
    void keepsTheLineGoing();
    void acknowledges();
    void sendsSoundAndCallsBetweenPictures();
    void unfoldsAggregates();
    void survivesDamage();

private:
    void greet();
    QStringList sent();

    Wire *m_wire = nullptr;
    std::unique_ptr<Link> m_link;
    ChunkWriter m_writer;
    ChunkReader m_reader;
};

static QByteArray hex(const char *text) {
    return QByteArray::fromHex(text);
}

void LinkTest::init() {
    m_wire = new Wire;
    m_link = std::make_unique<Link>(m_wire, Handshake::Side::Client);
    m_writer = {};
    m_reader = {};
}

void LinkTest::greet() {
    m_wire->coming = '\3' + QByteArray(2 * 1536, 'd');
    QVERIFY(!m_link->take());
    m_wire->sent.clear();
}

// The messages that were sent since the last call.
QStringList LinkTest::sent() {
    QStringList messages;
    m_reader.add(std::exchange(m_wire->sent, {}));
    while (const auto message = m_reader.next())
        messages += QString::number(int(message->type)) + ": " + message->body.toHex();
    return messages;
}

void LinkTest::greets() {
    m_link->send({MessageType::Audio, 0, "a", 1});
    QCOMPARE(m_wire->sent.size(), 1 + 1536);
    QCOMPARE(m_wire->sent.left(9), QByteArray("\3\0\0\0\0\0\0\0\0", 9));

    // The block that comes back is not the one that was sent, as from servers with digests. The first message
    // follows at once.
    const QByteArray block(1536, 'd');
    const QByteArray coming =
        '\3' + block + QByteArray(1536, 'x') + m_writer.write({MessageType::Video, 5, "v", 1}).join();
    m_wire->sent.clear();
    std::optional<Message> message;
    for (const char byte : coming) {
        QVERIFY(!message);
        m_wire->coming = QByteArray(1, byte);
        message = m_link->take();
    }
    QVERIFY(message);
    QCOMPARE(message->body, "v");
    QVERIFY(m_wire->sent.startsWith(block));
    m_wire->sent.remove(0, block.size());
    QCOMPARE(sent(), QStringList{"8: 61"});
}

void LinkTest::keepsTheLineGoing_data() {
    QTest::addColumn<int>("type");
    QTest::addColumn<QByteArray>("body");
    QTest::addColumn<QStringList>("answer");
    QTest::newRow("ping") << int(MessageType::UserControl) << hex("0006 01020304")
                          << QStringList{"4: 000701020304"};
    QTest::newRow("stream begins") << int(MessageType::UserControl) << hex("0000 00000001") << QStringList{};
    QTest::newRow("bandwidth") << int(MessageType::PeerBandwidth) << hex("00001000 02")
                               << QStringList{"5: 00001000"};
}

void LinkTest::keepsTheLineGoing() {
    QFETCH(int, type);
    QFETCH(QByteArray, body);
    QFETCH(QStringList, answer);
    greet();
    m_wire->coming = m_writer.write({MessageType(type), 0, body}).join();
    QVERIFY(!m_link->take());
    QVERIFY(!m_link->hasEnded());
    QCOMPARE(sent(), answer);
}

void LinkTest::acknowledges() {
    greet();
    m_wire->coming = m_writer.write({MessageType::WindowSize, 0, hex("00002710")}).join(); // 10,000
    QVERIFY(!m_link->take());
    quint32 received = 2 * 1536 + 1 + 16;
    quint32 acknowledged = 0;
    for (int i = 0; i < 100; ++i) {
        m_wire->coming = m_writer.write({MessageType::Audio, 0, QByteArray(1000, 'a'), 1}).join();
        received += m_wire->coming.size();
        QVERIFY(m_link->take());
        for (const QString &message : sent()) {
            acknowledged = message.mid(3).toUInt(nullptr, 16);
            QCOMPARE(message.left(3), "3: ");
            QCOMPARE(acknowledged, received);
        }
        QVERIFY(received - acknowledged < 10000);
    }
}

void LinkTest::sendsSoundAndCallsBetweenPictures() {
    greet();
    const auto send = [this](MessageType type, const QByteArray &body, quint32 stream = 1) {
        m_link->send({type, 0, body, stream});
    };
    const auto types = [this] {
        QStringList types = sent();
        for (QString &type : types)
            type.truncate(type.indexOf(':'));
        return types;
    };
    const QByteArray picture(1000, 'p'); // eight chunks
    m_wire->room = 3;
    send(MessageType::Video, picture);
    send(MessageType::Video, picture);
    send(MessageType::Audio, QByteArray(300, 's'));
    send(MessageType::Command0, QByteArray(300, 'c'), 0);
    send(MessageType::Command0, "another stream's", 2);
    QCOMPARE(types(), (QStringList{"8", "20", "20"}));
    QVERIFY(m_link->unsent() > 12 * 128);

    m_wire->room = 6;
    m_link->sendPictures();
    QCOMPARE(types(), QStringList{"9"});
    // The end of the stream comes after all of its pictures.
    send(MessageType::Command0, "closeStream");
    QCOMPARE(sent(), (QStringList{"9: " + picture.toHex(), "20: " + QByteArray("closeStream").toHex()}));
    QCOMPARE(m_link->unsent(), 0);
}

void LinkTest::unfoldsAggregates() {
    greet();
    const QByteArray body = hex("08 000002 000064 00 000000 a1a2 0000000d"
                                "09 000001 000078 00 000000 b1 0000000c");
    m_wire->coming = m_writer.write({MessageType::Aggregate, 1000, body, 3}).join();
    const auto audio = m_link->take();
    const auto video = m_link->take();
    QVERIFY(audio && video && !m_link->take());
    QCOMPARE(audio->type, MessageType::Audio);
    QCOMPARE(audio->time, 1000u);
    QCOMPARE(audio->body, hex("a1a2"));
    QCOMPARE(video->type, MessageType::Video);
    QCOMPARE(video->time, 1020u);
    QCOMPARE(video->stream, 3u);
}

void LinkTest::survivesDamage() {
    const QByteArray part = hex("08 000002 000064 00 000000 a1a2 0000000d");
    QList<QByteArray> samples{m_writer.write({MessageType::Aggregate, 1000, part + part + part, 3}).join()};
    for (const int type : {1, 2, 3, 4, 5, 6, 20})
        samples += m_writer.write({MessageType(type), 0, hex("00060000 0001")}).join();
    samples += samples.join();
    test::Fuzz fuzz(samples);
    fuzz.allocatedAlways = 64 << 10; // for the greeting
    fuzz.run(50000, [this](const QByteArray &bytes) {
        init();
        greet();
        m_wire->coming = bytes;
        while (m_link->take())
            ;
    });
}

} // namespace palvant::rtmp

using palvant::rtmp::LinkTest;
PALVANT_SUITE(LinkTest)

#include "LinkTest.moc"
