#include "platform/rtmp/ChunkReader.h"
#include "platform/rtmp/ChunkWriter.h"
#include "platform/rtmp/ProtocolError.h"

#include "support/Fuzz.h"
#include "support/Suite.h"

#include <random>

namespace palvant::rtmp {

class ChunkTest : public QObject {
    Q_OBJECT

private slots:
    void reads_data();
    void reads();
    void refuses_data();
    void refuses();
    void readsWhatItWrites();
    void survivesDamage();
};

static QByteArray hex(const char *text) {
    return QByteArray::fromHex(text);
}

static QStringList read(ChunkReader &reader) {
    QStringList messages;
    while (const auto message = reader.next())
        messages += QString("%1 at %2 in %3: %4")
                        .arg(int(message->type))
                        .arg(message->time)
                        .arg(message->stream)
                        .arg(QString::fromLatin1(message->body.toHex()));
    return messages;
}

void ChunkTest::reads_data() {
    QTest::addColumn<QByteArray>("bytes");
    QTest::addColumn<QStringList>("messages");

    const QByteArray full = "04 000064 000002 08 01000000 aabb";
    QTest::newRow("full header") << full << QStringList{"8 at 100 in 1: aabb"};
    QTest::newRow("same stream") << full + "44 000014 000001 09 cc"
                                 << QStringList{"8 at 100 in 1: aabb", "9 at 120 in 1: cc"};
    QTest::newRow("same length") << full + "84 000014 ccdd"
                                 << QStringList{"8 at 100 in 1: aabb", "8 at 120 in 1: ccdd"};
    QTest::newRow("same step") << full + "84 000014 ccdd c4 eeff"
                               << QStringList{"8 at 100 in 1: aabb", "8 at 120 in 1: ccdd",
                                              "8 at 140 in 1: eeff"};
    QTest::newRow("same time") << full + "c4 ccdd"
                               << QStringList{"8 at 100 in 1: aabb", "8 at 100 in 1: ccdd"};
    QTest::newRow("first without stream")
        << QByteArray("42 000005 000001 08 aa") << QStringList{"8 at 5 in 0: aa"};
    QTest::newRow("empty message") << QByteArray("04 000000 000000 08 01000000")
                                   << QStringList{"8 at 0 in 1: "};
    QTest::newRow("ids of two and three bytes")
        << QByteArray("00 05 000001 000001 08 01000000 aa 01 0501 000002 000001 08 02000000 bb 40 05 000001 "
                      "000001 09 cc")
        << QStringList{"8 at 1 in 1: aa", "8 at 2 in 2: bb", "9 at 2 in 1: cc"};
    const QByteArray small = "02 000000 000004 01 00000000 00000002"; // chunks of two bytes from here on
    QTest::newRow("taking turns")
        << small + "04 000001 000003 08 01000000 a1a2 05 000002 000004 09 01000000 b1b2 c4 a3 c5 b3b4"
        << QStringList{"8 at 1 in 1: a1a2a3", "9 at 2 in 1: b1b2b3b4"};
    QTest::newRow("given up") << small + "04 000001 000003 08 01000000 a1a2 02 000000 000004 02 00000000 "
                                         "0000 c2 0004 44 000001 000001 08 bb"
                              << QStringList{"8 at 2 in 1: bb"};
    const QByteArray late = small + "04 ffffff 000003 08 01000000 01000000 a1a2 ";
    QTest::newRow("extended time") << late + "c4 01000000 a3" << QStringList{"8 at 16777216 in 1: a1a2a3"};
    QTest::newRow("extended time, not repeated")
        << late + "c4 a3 84 000001 b1b2 c4 b3"
        << QStringList{"8 at 16777216 in 1: a1a2a3", "8 at 16777217 in 1: b1b2b3"};
    QTest::newRow("extended time, not repeated at the end")
        << late + "c4 a3" << QStringList{"8 at 16777216 in 1: a1a2a3"};
    QTest::newRow("extended step")
        << QByteArray("04 000001 000001 08 01000000 aa 84 ffffff 01000000 bb c4 01000000 cc")
        << QStringList{"8 at 1 in 1: aa", "8 at 16777217 in 1: bb", "8 at 33554433 in 1: cc"};
}

void ChunkTest::reads() {
    QFETCH(QByteArray, bytes);
    QFETCH(QStringList, messages);
    bytes = QByteArray::fromHex(bytes);

    ChunkReader whole;
    whole.add(bytes);
    QCOMPARE(read(whole), messages);

    ChunkReader reader;
    QStringList all;
    for (const char byte : bytes) {
        reader.add(QByteArray(1, byte));
        all += read(reader);
    }
    QCOMPARE(all, messages);
}

void ChunkTest::refuses_data() {
    QTest::addColumn<QByteArray>("bytes");
    QTest::newRow("continues nothing") << hex("c4 00");
    QTest::newRow("chunks of no bytes") << hex("02 000000 000004 01 00000000 00000000");
    QTest::newRow("chunks of 2 GB") << hex("02 000000 000004 01 00000000 80000000");
    QTest::newRow("size too short") << hex("02 000000 000002 01 00000000 0001");

    // Messages that never end must not fill the memory.
    QByteArray unfinished = hex("02 000000 000004 01 00000000 00f00000");
    for (char id = 4; id < 8; ++id)
        unfinished += QByteArray(1, id) + hex("000000 ffffff 08 01000000") + QByteArray(0xf00000, 'a');
    QTest::newRow("unfinished messages") << unfinished;
}

void ChunkTest::refuses() {
    QFETCH(QByteArray, bytes);
    ChunkReader reader;
    reader.add(bytes);
    QVERIFY_EXCEPTION_THROWN(read(reader), ProtocolError);
}

void ChunkTest::readsWhatItWrites() {
    std::mt19937 random(1);
    const auto below = [&](quint32 limit) { return random() % limit; };
    ChunkWriter writer;
    ChunkReader reader;
    QList<Message> sent, received;
    QByteArray bytes;
    quint32 time = 0xfffff0; // soon too large for a plain header
    for (int i = 0; i < 2000; ++i) {
        if (i == 1000)
            bytes += writer.write({MessageType::ChunkSize, 0, hex("00001000")}).join();
        time += below(50) == 0 ? -1000 : below(40);
        const std::array types{MessageType::Audio, MessageType::Video, MessageType::Data0,
                               MessageType::Command0};
        const std::array<quint32, 4> streams{0, 1, 70, 9000};
        const QByteArray body(below(3) == 0 ? 200 : below(10000), char(below(256)));
        sent.append({types[below(4)], time, body, streams[below(4)]});
        bytes += writer.write(sent.last()).join();
    }
    for (qsizetype at = 0; at < bytes.size();) {
        const qsizetype count = 1 + below(20000);
        reader.add(bytes.mid(at, count));
        while (auto message = reader.next())
            received.append(*message);
        at += count;
    }
    QCOMPARE(received.size(), sent.size());
    for (qsizetype i = 0; i < sent.size(); ++i) {
        QCOMPARE(received[i].type, sent[i].type);
        QCOMPARE(received[i].time, sent[i].time);
        QCOMPARE(received[i].stream, sent[i].stream);
        QCOMPARE(received[i].body, sent[i].body);
    }
}

void ChunkTest::survivesDamage() {
    ChunkWriter writer;
    QList<QByteArray> samples;
    for (quint32 i = 0; i < 6; ++i)
        samples +=
            writer.write({MessageType(8 + i % 2), i * 0x800000, QByteArray(i * 40, 'a'), 1 + i / 2}).join();
    samples += writer.write({MessageType::ChunkSize, 0, hex("00000010")}).join();
    samples += samples.join();
    test::Fuzz(samples).run(200000, [](const QByteArray &bytes) {
        ChunkReader reader;
        try {
            for (const QByteArray &half : {bytes.left(bytes.size() / 2), bytes.mid(bytes.size() / 2)}) {
                reader.add(half);
                while (reader.next())
                    ;
            }
        } catch (const ProtocolError &) {
        }
    });
}

} // namespace palvant::rtmp

using palvant::rtmp::ChunkTest;
PALVANT_SUITE(ChunkTest)

#include "ChunkTest.moc"
