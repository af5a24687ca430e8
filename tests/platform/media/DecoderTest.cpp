#include "platform/media/AudioDecoder.h"
#include "platform/media/VideoDecoder.h"
#include "support/Fuzz.h"
#include "support/Heard.h"
#include "support/PublicPrograms.h"
#include "support/Suite.h"

namespace palvant::media {

// Decodes every kind of stream that a room may carry: first as a public encoder makes it, then with damage.
class DecoderTest : public QObject {
    Q_OBJECT

private slots:
    void seesPictures_data();
    void seesPictures();
    void seesPicturesOfAnOldCodec();
    void hearsSound_data();
    void hearsSound();
    void survivesDamage_data();
    void survivesDamage();

private:
    QList<rtmp::Message> film(const QString &arguments) {
        return test::makeFilm(m_directory.filePath("film.flv"), arguments);
    }

    QTemporaryDir m_directory;
};

static const QString kBars = "-f lavfi -i smptebars=size=320x240:rate=15 -t 1 -c:v ";
static const QString kTone = "-f lavfi -i sine=440:sample_rate=48000,volume=4 -t 1 -c:a ";

void DecoderTest::seesPictures_data() {
    QTest::addColumn<QString>("codec");
    QTest::addColumn<int>("number");
    QTest::newRow("H.264 with pictures out of order") << "libx264 -bf 3" << 7;
    QTest::newRow("H.264 baseline") << "libx264 -profile:v baseline -pix_fmt yuv420p" << 7;
    QTest::newRow("H.264 with the colours of television")
        << "libx264 -vf scale=out_color_matrix=bt709 -colorspace bt709" << 7;
    QTest::newRow("plain") << "flv" << 2;
    QTest::newRow("screen") << "flashsv" << 3;
    QTest::newRow("screen 2") << "flashsv2" << 6;
}

void DecoderTest::seesPictures() {
    QFETCH(QString, codec);
    QFETCH(int, number);
    VideoDecoder decoder;
    std::vector<VideoDecoder::Picture> pictures;
    for (const rtmp::Message &message : film(kBars + codec)) {
        if (message.type != rtmp::MessageType::Video)
            continue;
        QCOMPARE(int(VideoDecoder::codec(message.body)), number);
        for (VideoDecoder::Picture &picture : decoder.decode(message.body, message.time))
            pictures.push_back(std::move(picture));
    }
    QVERIFY(pictures.size() >= 12);
    for (std::size_t i = 1; i < pictures.size(); ++i)
        QVERIFY(std::abs(pictures[i].time - pictures[i - 1].time - 1000. / 15) < 2);
    const QImage image = pictures.back().frame.image();
    QCOMPARE(image.size(), QSize(320, 240));
    const QList<QColor> bars{"#c0c0c0", "#c0c000", "#00c0c0", "#00c000", "#c000c0", "#c00000", "#0000c0"};
    for (int i = 0; i < bars.size(); ++i) {
        const QColor seen = image.pixelColor(320 * (2 * i + 1) / 14, 80);
        const int difference = std::abs(seen.red() - bars[i].red()) +
                               std::abs(seen.green() - bars[i].green()) +
                               std::abs(seen.blue() - bars[i].blue());
        QVERIFY2(difference < 20, qPrintable(seen.name() + " for " + bars[i].name()));
    }
}

// There is no encoder for VP6 any more. So this key frame was written by hand: 20 by 15 blocks without any
// detail.
void DecoderTest::seesPicturesOfAnOldCodec() {
    VideoDecoder decoder;
    const QByteArray message = QByteArray::fromHex("14 00 00 36 0f 14 0f 14") + QByteArray(800, 0);
    const std::vector<VideoDecoder::Picture> pictures = decoder.decode(message, 0);
    QCOMPARE(pictures.size(), 1u);
    QCOMPARE(pictures.front().frame.size(), QSize(320, 240));
    const QImage image = pictures.front().frame.image();
    QCOMPARE(image.pixel(0, 0), image.pixel(319, 239));
}

void DecoderTest::hearsSound_data() {
    QTest::addColumn<QString>("codec");
    QTest::newRow("Speex") << "libspeex -ar 16000 -ac 1";
    QTest::newRow("AAC") << "aac -ar 44100 -af pan=stereo|c0=c0|c1=c0";
    QTest::newRow("AAC, 48,000 samples") << "aac -ar 48000 -ac 1";
    QTest::newRow("MP3") << "libmp3lame -ar 22050 -ac 1";
    QTest::newRow("old speech codec") << "nellymoser -ar 8000 -ac 1";
    QTest::newRow("old speech codec, 22,050 samples") << "nellymoser -ar 22050 -ac 1";
}

void DecoderTest::hearsSound() {
    QFETCH(QString, codec);
    AudioDecoder decoder;
    std::vector<float> samples;
    for (const rtmp::Message &message : film(kTone + codec)) {
        if (message.type == rtmp::MessageType::Audio)
            decoder.decode(message.body, samples);
    }
    QVERIFY(samples.size() > 0.9 * kRate * kChannels && samples.size() < 1.2 * kRate * kChannels);
    std::vector<float> left;
    for (std::size_t i = kRate / 2; i < kRate * 3 / 2; i += kChannels)
        left.push_back(samples[i]);
    QVERIFY2(std::abs(test::tone(left, kRate, 440) - 0.5) < 0.05,
             qPrintable(QString::number(test::tone(left, kRate, 440))));
    QVERIFY(test::tone(left, kRate, 440) > 0.9 * test::loudness(left));
}

void DecoderTest::survivesDamage_data() {
    QTest::addColumn<QString>("arguments");
    const QString bars = "-f lavfi -i smptebars=size=64x48:rate=15 -t 0.2 -c:v ";
    for (const char *codec : {"libx264", "flv", "flashsv", "flashsv2"})
        QTest::newRow(codec) << bars + codec;
    for (const char *codec :
         {"libspeex -ar 16000", "aac -ar 44100", "libmp3lame -ar 44100", "nellymoser -ar 8000"})
        QTest::newRow(codec) << kTone + codec + " -ac 1 -t 0.1";
}

void DecoderTest::survivesDamage() {
    QFETCH(QString, arguments);
    QList<QByteArray> samples;
    for (const rtmp::Message &message : film(arguments)) {
        if (message.type != rtmp::MessageType::Data0)
            samples += message.body;
    }
    QVERIFY(samples.size() > 1);
    const bool isVideo = arguments.contains("-c:v");
    test::Fuzz fuzz(samples);
    fuzz.allocatedAlways = 200 << 20; // a few pictures of the largest size
    int count = 0;
    fuzz.run(2000, [&](const QByteArray &bytes) {
        VideoDecoder video;
        AudioDecoder audio;
        std::vector<float> sound;
        for (const QByteArray &message : {samples[0], samples[1], QByteArray(bytes), samples.last(), bytes}) {
            if (isVideo) {
                for (const auto &picture : video.decode(message, count))
                    count += picture.frame.image({32, 24}).width() > 0;
            } else {
                audio.decode(message, sound);
                QVERIFY(sound.size() <= 10u * kRate * kChannels);
            }
        }
    });
}

} // namespace palvant::media

using palvant::media::DecoderTest;
PALVANT_SUITE(DecoderTest)

#include "DecoderTest.moc"
