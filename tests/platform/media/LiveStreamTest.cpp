#include "platform/media/PictureTrack.h"
#include "platform/media/SoundTrack.h"
#include "platform/media/SpeechEncoder.h"
#include "platform/media/VideoEncoder.h"
#include "support/Heard.h"
#include "support/Suite.h"

#include <random>

namespace palvant::media {

// Simulates minutes of a live stream over a bad line, in steps instead of real time.
class LiveStreamTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase();
    void keepsSoundAndPicturesTogether_data();
    void keepsSoundAndPicturesTogether();
    void waitsForMessagesThatAreOftenLate();

private:
    QList<QByteArray> m_second; // one second of video; the first message holds the settings of the codec
    QByteArray m_speech;        // 20 ms of speech
};

static constexpr int kPictures = 15; // a second

void LiveStreamTest::initTestCase() {
    VideoEncoder encoder;
    Camera::Settings settings;
    settings.size = {64, 48};
    QImage image(settings.size, QImage::Format_RGB32);
    for (int i = 0; i < kPictures; ++i) {
        image.fill(QColor(i * 10, 100, 100));
        m_second += encoder.encode(Frame(image), i * 1000. / kPictures, settings);
    }
    QCOMPARE(m_second.size(), kPictures + 1);

    SpeechEncoder speech;
    std::array<qint16, kPiece> piece;
    for (int i = 0; i < 10; ++i) {
        for (int j = 0; j < kPiece; ++j)
            piece[j] = qint16(8000 * std::sin((i * kPiece + j) * 400 * 2 * std::numbers::pi / kSpeechRate));
        m_speech = speech.encode(piece.data());
    }
}

void LiveStreamTest::keepsSoundAndPicturesTogether_data() {
    QTest::addColumn<int>("seed");
    QTest::newRow("one broadcaster") << 1;
    QTest::newRow("another one") << 2;
}

void LiveStreamTest::keepsSoundAndPicturesTogether() {
    QFETCH(int, seed);
    constexpr double kEnd = 600000;
    constexpr double kStall = 300000;
    std::mt19937 random(seed);

    Timeline timeline;
    SoundTrack sound(timeline);
    PictureTrack pictures(timeline);
    sound.setBufferTime(100);

    // Sound and pictures come over the same line, on which no message overtakes another.
    double nextSound = 0, arrival = 0;
    int picture = 0;
    const auto nextPicture = [&] { return picture * 1000. / kPictures; };
    const auto send = [&] {
        const double moment = std::min(nextSound, nextPicture());
        double delay = 50;
        if (random() % 5 == 0)
            delay += random() % 100;
        if (moment > kStall && moment < kStall + 2000)
            delay = kStall + 2000 - moment;
        arrival = std::max(arrival, moment + delay);
    };
    send();

    double apart = 0; // the longest time between a picture and its sound
    int pictureCount = 0, silences = 0;
    std::vector<double> delays; // the average delay of the sound in each minute
    double sum = 0;
    std::array<float, kRate / 50 * kChannels> samples;
    for (double now = 0; now < kEnd; now += 10) {
        for (; arrival <= now; send()) {
            if (nextSound <= nextPicture()) {
                sound.add(m_speech, nextSound);
                nextSound += 20;
                continue;
            }
            if (picture % kPictures == 0)
                pictures.add(m_second.first(), nextPicture());
            pictures.add(m_second.at(1 + picture % kPictures), nextPicture());
            ++picture;
        }
        if (int(now) % 20 == 0) {
            samples.fill(0);
            sound.mix(samples.data(), kRate / 50, now + 40, 1);
            silences += test::loudness(samples) < 0.1;
        }
        const double heard = timeline.moment(now).value_or(0);
        if (const auto frame = pictures.take(now)) {
            ++pictureCount;
            apart = std::max(apart, std::abs(frame->data()->pts - heard));
        }
        sum += now - heard;
        if (int(now) % 60000 == 59990) {
            delays.push_back(sum / 6000);
            sum = 0;
        }
    }
    QVERIFY2(apart <= 80, qPrintable(QString::number(apart)));
    QVERIFY2(silences <= 100 + 20, qPrintable(QString::number(silences))); // the stall, and the beginning
    QVERIFY(pictureCount > kEnd / 1000 * kPictures * 0.99);
    QVERIFY2(delays[1] < 50 + 100 + 40 + 20, qPrintable(QString::number(delays[1])));
    QVERIFY2(std::abs(delays.back() - delays[1]) < 10, qPrintable(QString::number(delays.back())));
}

// If everything is late once, the sound waits as briefly as before after ten seconds. If messages are late
// again and again, the sound waits for them.
void LiveStreamTest::waitsForMessagesThatAreOftenLate() {
    constexpr int kOnce = 20000, kOften = 60000, kEnd = 120000;
    const auto isLate = [](int now) {
        return now >= kOften ? now % 7000 < 300 : now >= kOnce && now < kOnce + 300;
    };
    Timeline timeline;
    SoundTrack sound(timeline);
    std::array<float, kRate / 100 * kChannels> samples;
    int sent = 0, delay = 0;
    for (int now = 0; now < kEnd; now += 10) {
        for (; sent <= now && !isLate(now); sent += 20)
            sound.add(m_speech, sent);
        samples.fill(0);
        sound.mix(samples.data(), kRate / 100, now, 1);
        const int present = int(now - timeline.moment(now).value_or(0));
        if (now == kOnce - 10)
            delay = present;
        if (now == kOnce + 10000)
            QVERIFY2(present < delay + 10, qPrintable(QString::number(present)));
        if ((now > kOnce + 400 && now < kOften) || now > kOften + 20000)
            QVERIFY2(test::loudness(samples) > 0.1, qPrintable(QString::number(now)));
    }
}

} // namespace palvant::media

using palvant::media::LiveStreamTest;
PALVANT_SUITE(LiveStreamTest)

#include "LiveStreamTest.moc"
