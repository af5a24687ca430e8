#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "platform/rtmp/Stream.h"

#include "support/PublicPrograms.h"
#include "support/Suite.h"

namespace palvant::rtmp {

// Tests the client's end and the server's end with public programs: nginx with its RTMP module, and FFmpeg's
// tools.
class PublicProgramsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase();
    void publishes();
    void plays();
    void serves_data();
    void serves();

private:
    void startNginx();
    void stopNginx();
    QString path(const char *name) const { return m_directory.filePath(name); }

    QTemporaryDir m_directory;
    QList<Message> m_messages; // of a short film with sound
    std::unique_ptr<test::Nginx> m_nginx;
    QString m_url;
    std::unique_ptr<Connection> m_connection;
};

void PublicProgramsTest::initTestCase() {
    m_messages = test::makeFilm(path("film.flv"), "-f lavfi -i testsrc=size=320x240:rate=25 -f lavfi -i sine "
                                                  "-t 2 -c:v libx264 -preset ultrafast -g 10 -c:a aac");
    QVERIFY(m_messages.size() > 100);
}

void PublicProgramsTest::startNginx() {
    m_nginx = std::make_unique<test::Nginx>();
    m_url = m_nginx->url();
    m_connection = std::make_unique<Connection>();
    m_connection->open(m_url);
    QTRY_VERIFY(m_connection->isConnected());
}

void PublicProgramsTest::stopNginx() {
    m_connection.reset();
    m_nginx.reset();
}

void PublicProgramsTest::publishes() {
    startNginx();
    const auto stop = qScopeGuard([this] { stopNginx(); });
    Stream stream(m_connection.get());
    QStringList codes;
    connect(&stream, &Stream::reported, this, [&](const Status &status) { codes += status.code; });
    stream.publish("ours");
    QTRY_COMPARE(codes, QStringList{"NetStream.Publish.Start"});

    // Sends the film again and again, at its own speed.
    qsizetype next = 0;
    quint32 start = 0;
    QElapsedTimer clock;
    clock.start();
    QTimer timer;
    connect(&timer, &QTimer::timeout, this, [&] {
        while (start + m_messages[next].time <= clock.elapsed()) {
            const Message &message = m_messages[next];
            stream.send(message.type, start + message.time, message.body);
            if (++next == m_messages.size()) {
                next = 0;
                start += message.time;
            }
        }
    });
    timer.start(10);

    QProcess ffprobe;
    const QString arguments =
        "-v error -show_entries stream=codec_name,width,height,sample_rate -of csv=p=0 ";
    ffprobe.start("ffprobe", (arguments + m_url + "/ours").split(' '));
    QTRY_COMPARE(ffprobe.state(), QProcess::NotRunning);
    QCOMPARE(ffprobe.readAllStandardError(), "");
    QStringList found = QString::fromUtf8(ffprobe.readAllStandardOutput()).split('\n', Qt::SkipEmptyParts);
    found.sort();
    QCOMPARE(found, (QStringList{"aac,44100", "h264,320,240"}));
}

void PublicProgramsTest::plays() {
    startNginx();
    const auto stop = qScopeGuard([this] { stopNginx(); });
    Stream stream(m_connection.get());
    QStringList codes;
    QVariantMap facts;
    QHash<MessageType, int> counts;
    bool changed = false;
    connect(&stream, &Stream::reported, this, [&](const Status &status) { codes += status.code; });
    connect(&stream, &Stream::dataReceived, this, [&](const QString &name, const QVariantList &values) {
        if (name == "onMetaData")
            facts = values.value(0).toMap();
    });
    connect(&stream, &Stream::received, this, [&](const Message &message) {
        ++counts[message.type];
        changed |= std::none_of(m_messages.begin(), m_messages.end(),
                                [&](const Message &sent) { return sent.body == message.body; });
    });
    stream.play("theirs");
    QTRY_VERIFY(codes.contains("NetStream.Play.Start"));

    QProcess ffmpeg;
    ffmpeg.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    const QString arguments = "-v error -re -i %1 -c copy -f flv %2/theirs";
    ffmpeg.start("ffmpeg", arguments.arg(path("film.flv"), m_url).split(' '));
    QTRY_COMPARE(ffmpeg.state(), QProcess::NotRunning);
    QTRY_VERIFY(stream.time() > 1900);
    QCOMPARE(facts.value("width"), 320);
    QVERIFY(counts[MessageType::Video] > 45);
    QVERIFY(counts[MessageType::Audio] > 80);
    QVERIFY(!changed);
    QVERIFY(stream.bytes().video > 10000);
}

void PublicProgramsTest::serves_data() {
    QTest::addColumn<QString>("protocol");
    for (const char *protocol : {"rtmp", "rtmpt"})
        QTest::newRow(protocol) << protocol;
}

void PublicProgramsTest::serves() {
    QFETCH(QString, protocol);
    Server server;
    QVERIFY(server.listen());
    QList<QByteArray> received;
    connect(&server, &Server::requested, this, [&](Peer *peer) {
        connect(peer, &Peer::published, this, [&](PeerStream *stream) {
            connect(stream, &PeerStream::received, this,
                    [&](const Message &message) { received += message.body; });
            stream->report("NetStream.Publish.Start");
        });
        peer->accept();
    });
    QProcess ffmpeg;
    ffmpeg.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    const QString arguments = "-v error -i %1 -c copy -f flv %2://127.0.0.1:%3/live/theirs";
    ffmpeg.start("ffmpeg", arguments.arg(path("film.flv"), protocol).arg(server.port()).split(' '));
    QTRY_COMPARE(ffmpeg.state(), QProcess::NotRunning);
    QCOMPARE(ffmpeg.exitCode(), 0);

    // Over HTTP, FFmpeg itself drops what it hasn't sent when it closes.
    QList<QByteArray> sent;
    for (const Message &message : m_messages)
        if (message.type != MessageType::Data0)
            sent += message.body;
    QTRY_VERIFY(received.size() > sent.size() - 10);
    QCOMPARE(received, sent.first(received.size()));
}

} // namespace palvant::rtmp

using palvant::rtmp::PublicProgramsTest;
PALVANT_SUITE(PublicProgramsTest)

#include "PublicProgramsTest.moc"
