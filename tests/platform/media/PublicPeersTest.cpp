#include "platform/media/Camera.h"
#include "platform/media/Devices.h"
#include "platform/media/Microphone.h"
#include "platform/media/MicrophoneSource.h"
#include "platform/media/Player.h"
#include "platform/media/Publisher.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Stream.h"
#include "support/GoFirst.h"
#include "support/Heard.h"
#include "support/PublicPrograms.h"
#include "support/Suite.h"

namespace palvant::media {

// Tests that nginx and FFmpeg understand what the client sends, and that the client understands what they
// send.
class PublicPeersTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase();
    void init();
    void cleanupTestCase();
    void isUnderstood_data();
    void isUnderstood();
    void understands();

private:
    QString path(const QString &name) const { return m_directory.filePath(name); }

    QTemporaryDir m_directory;
    std::unique_ptr<test::Nginx> m_nginx;
    std::unique_ptr<rtmp::Connection> m_connection;
};

void PublicPeersTest::initTestCase() {
    test::goFirst();
    Devices::instance().use(Devices::Kind::Test);
    m_nginx = std::make_unique<test::Nginx>();
}

// Each test has its own connection, since nginx remembers the codecs of a connection.
void PublicPeersTest::init() {
    m_connection = std::make_unique<rtmp::Connection>();
    m_connection->open(m_nginx->url());
    QTRY_VERIFY(m_connection->isConnected());
}

void PublicPeersTest::cleanupTestCase() {
    m_connection.reset();
    m_nginx.reset();
}

// Runs another program while this one goes on. Returns what it prints, also its complaints.
static QString output(const QString &program, const QString &arguments) {
    QProcess process;
    process.start(program, arguments.split(' ', Qt::SkipEmptyParts));
    QSignalSpy finished(&process, &QProcess::finished);
    if (process.state() != QProcess::NotRunning)
        finished.wait(test::patience);
    return QString::fromUtf8(process.readAllStandardError() + process.readAllStandardOutput()).trimmed();
}

void PublicPeersTest::isUnderstood_data() {
    QTest::addColumn<bool>("useH264");
    QTest::addColumn<QSize>("size");
    QTest::addColumn<int>("rate");
    QTest::addColumn<int>("bitRate");
    QTest::addColumn<QString>("codec");
    QTest::newRow("H.264") << true << QSize(320, 240) << 15 << 0 << "h264,Constrained Baseline,320,240,20";
    QTest::newRow("H.264 with a limit")
        << true << QSize(640, 480) << 10 << 200 << "h264,Constrained Baseline,640,480,20";
    QTest::newRow("plain") << false << QSize(160, 120) << 20 << 150 << "flv1,unknown,160,120,-99";
}

void PublicPeersTest::isUnderstood() {
    QFETCH(bool, useH264);
    QFETCH(QSize, size);
    QFETCH(int, rate);
    QFETCH(int, bitRate);
    QFETCH(QString, codec);

    Camera camera;
    Camera::Settings settings;
    settings.useH264 = useH264;
    settings.size = size;
    settings.frameRate = rate;
    settings.bitRate = bitRate;
    camera.setSettings(settings);
    Microphone microphone;
    rtmp::Stream stream(m_connection.get());
    Publisher publisher(&stream);
    publisher.setCamera(&camera);
    publisher.setMicrophone(&microphone);
    stream.publish("ours");

    const QString film = path("ours.flv");
    QCOMPARE(output("ffmpeg", "-v error -y -i " + m_nginx->url() + "/ours -t 3 -c copy " + film), "");
    QCOMPARE(output("ffmpeg", "-v error -i " + film + " -vsync vfr -f null -"), "");
    QCOMPARE(output("ffprobe", "-v error -select_streams v -of csv=p=0 -show_entries "
                               "stream=codec_name,profile,width,height,level " +
                                   film),
             codec);
    const QStringList times = output("ffprobe", "-v error -select_streams v -of csv=p=0 -show_entries "
                                                "packet=pts_time " +
                                                    film)
                                  .split('\n');
    // A busy computer leaves out some pictures. So the time that usually lies between two of them counts.
    std::vector<double> periods;
    for (qsizetype i = 1; i < times.size(); ++i)
        periods.push_back(times[i].toDouble() - times[i - 1].toDouble());
    std::ranges::nth_element(periods, periods.begin() + periods.size() / 2);
    const double usual = periods.at(periods.size() / 2);
    QVERIFY2(std::abs(usual * rate - 1) < 0.1, qPrintable(QString::number(usual)));
    if (bitRate > 0)
        QVERIFY(QFileInfo(film).size() * 8 / 3000 < 1.2 * bitRate + 30);

    QCOMPARE(output("ffmpeg", "-v error -y -i " + film + " -frames:v 1 " + path("ours.png") +
                                  " -ac 1 -ar 16000 -f s16le " + path("ours.pcm")),
             "");
    const QImage image(path("ours.png"));
    const QColor corner = image.pixelColor(2, 2);
    QVERIFY2(
        std::abs(corner.red() - 0xa0) + std::abs(corner.green() - 0x30) + std::abs(corner.blue() - 0x20) < 40,
        qPrintable(corner.name()));
    const std::vector<float> sound = test::readSamples(path("ours.pcm"));
    QVERIFY(sound.size() > 2.5 * kSpeechRate);
    const std::vector<float> samples(sound.begin() + kSpeechRate, sound.begin() + 2 * kSpeechRate);
    QVERIFY(std::abs(test::tone(samples, kSpeechRate, 440) - 0.24) < 0.03);
    QVERIFY(test::tone(samples, kSpeechRate, 440) > 0.95 * test::loudness(samples));
}

void PublicPeersTest::understands() {
    rtmp::Stream stream(m_connection.get());
    Player player(&stream);
    stream.play("theirs");
    QProcess ffmpeg;
    const QString arguments =
        "-v error -re -f lavfi -i smptebars=size=320x240:rate=15 -f lavfi -i sine=880,volume=4 -t 30 "
        "-g 15 -c:v libx264 -c:a aac -f flv " +
        m_nginx->url() + "/theirs";
    ffmpeg.start("ffmpeg", arguments.split(' '));
    QTRY_VERIFY(!player.frame().isNull());
    const QColor cyan = player.frame().image().pixelColor(115, 80);
    QVERIFY(cyan.red() < 30 && std::abs(cyan.green() - 0xc0) < 30 && std::abs(cyan.blue() - 0xc0) < 30);
    // Right after its beginning, the tone is loud enough, but doesn't count as pure yet.
    QTRY_VERIFY(test::heardTone(880) > std::max(0.4, 0.9 * test::heardLoudness()));
    ffmpeg.terminate();
    QTRY_VERIFY(player.frame().isNull()); // the broadcast has ended
    ffmpeg.waitForFinished();
}

} // namespace palvant::media

using palvant::media::PublicPeersTest;
PALVANT_SUITE(PublicPeersTest)

#include "PublicPeersTest.moc"
