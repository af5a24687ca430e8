#include "platform/media/VoiceCleaner.h"
#include "support/Heard.h"
#include "support/Suite.h"
#include "support/Talk.h"

namespace palvant::media {

// A loudspeaker right in front of the microphone plays the voice of somebody far away. Each of the two
// devices has a clock of its own, and the speaker takes sound in pieces of another length.
class VoiceCleanerTest : public QObject {
    Q_OBJECT

private slots:
    void nobodyHearsThemselves_data();
    void nobodyHearsThemselves();
    void bothCanSpeakAtOnce();

private:
    // What the microphone records, and what is sent, while the far person, the near person or both speak.
    struct Room {
        std::vector<float> recorded;
        std::vector<float> sent;
    };
    struct Place {
        double drift;       // of the speaker's clock
        double delay;       // seconds from the speaker's device until the microphone has recorded the sound
        float loudness = 1; // of the echo
    };
    static Room listen(double seconds, Place place, const std::vector<float> &far,
                       const std::vector<float> &near, Microphone::Echo echo = {.autoGain = false});
};

static std::vector<float> part(const std::vector<float> &samples, double from, double to) {
    return {samples.begin() + qint64(from * kSpeechRate),
            samples.begin() + std::min(qint64(to * kSpeechRate), qint64(samples.size()))};
}

VoiceCleanerTest::Room VoiceCleanerTest::listen(double seconds, Place place, const std::vector<float> &far,
                                                const std::vector<float> &near, Microphone::Echo echo) {
    constexpr int kHeld = kSpeechRate * 40 / 1000; // so many samples wait in the speaker's device
    constexpr int kMixed = 171;                    // the device asks for so many samples at once
    const auto farAt = [&](double sample) {
        const auto index = qint64(std::floor(sample));
        if (far.empty() || index < 0)
            return 0.f;
        const float part = float(sample - index);
        return far[index % far.size()] * (1 - part) + far[(index + 1) % far.size()] * part;
    };
    VoiceCleaner cleaner(echo);
    Room room;
    qint64 mixed = 0;
    std::array<qint16, kPiece> piece;
    for (qint64 recorded = 0; recorded < seconds * kSpeechRate; recorded += kPiece) {
        const double played = (recorded + kPiece) * (1 + place.drift); // when the piece is complete
        std::vector<float> heard;
        for (; mixed + kMixed < played + kHeld; mixed += kMixed) {
            for (int i = 0; i < kMixed; ++i)
                heard.push_back(farAt(mixed + i));
        }
        for (int i = 0; i < kPiece; ++i) {
            const double time = (recorded + i) * (1 + place.drift) - place.delay * kSpeechRate;
            const float echoed =
                place.loudness * (0.4f * farAt(time) + 0.15f * farAt(time - 90) + 0.1f * farAt(time - 411));
            const float spoken = near.empty() ? 0 : 0.5f * near[(recorded + i) % near.size()];
            piece[i] = qint16(std::clamp(echoed + spoken, -1.f, 1.f) * 32767);
            room.recorded.push_back(piece[i] / 32768.f);
        }
        cleaner.hear(heard);
        cleaner.clean(piece.data());
        for (const qint16 sample : piece)
            room.sent.push_back(sample / 32768.f);
    }
    return room;
}

void VoiceCleanerTest::nobodyHearsThemselves_data() {
    QTest::addColumn<double>("drift");
    QTest::addColumn<double>("delay");
    QTest::newRow("one clock") << 0. << 0.01;
    QTest::newRow("a slower speaker") << -50e-6 << 0.01;
    QTest::newRow("a faster speaker") << 50e-6 << 0.03;
    QTest::newRow("far apart") << 50e-6 << 0.12;
}

void VoiceCleanerTest::nobodyHearsThemselves() {
    QFETCH(double, drift);
    QFETCH(double, delay);
    const Room room = listen(78, {drift, delay}, test::farSpeech(), {});
    for (double second = 2; second < 78; ++second) {
        const double echo = test::loudness(part(room.recorded, second, second + 1));
        const double left = test::loudness(part(room.sent, second, second + 1));
        QVERIFY2(left < 0.01, qPrintable(QString("after %1 s: %2 of %3").arg(second).arg(left).arg(echo)));
    }
    const Room open =
        listen(5, {drift, delay}, test::farSpeech(), {}, {.isCancelled = false, .autoGain = false});
    QVERIFY(test::loudness(part(open.sent, 2, 5)) > 0.7 * test::loudness(part(open.recorded, 2, 5)));
}

void VoiceCleanerTest::bothCanSpeakAtOnce() {
    const std::vector<float> near =
        test::speech("slt", "I would like to say a word about this before we go on with the next point");
    const Room alone = listen(30, {50e-6, 0.02, 0.5}, {}, near);
    const Room both = listen(30, {50e-6, 0.02, 0.5}, test::farSpeech(), near);
    const double heard = test::loudness(part(both.sent, 5, 30)) / test::loudness(part(alone.sent, 5, 30));
    QVERIFY2(heard > 0.4 && heard < 1.1, qPrintable(QString::number(heard)));
}

} // namespace palvant::media

using palvant::media::VoiceCleanerTest;
PALVANT_SUITE(VoiceCleanerTest)

#include "VoiceCleanerTest.moc"
