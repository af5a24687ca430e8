#include "platform/media/VoiceCleaner.h"
#include "platform/media/Devices.h"
#include "support/Heard.h"
#include "support/Suite.h"
#include "support/Talk.h"

namespace palvant::media {

// Somebody far away talks out of the speaker, right before the microphone.
class VoiceCleanerTest : public QObject {
    Q_OBJECT

private slots:
    void keepsOutTheEchoAlone();
};

void VoiceCleanerTest::keepsOutTheEchoAlone() {
    Devices::instance().use(Devices::Kind::None);
    const test::Talk talk;

    Microphone::Echo echo;
    echo.autoGain = false;
    VoiceCleaner cleaner(echo);
    const Speaker &speaker = Speaker::instance();
    const double start = steadyTime() + 100;
    qint64 echoed = 0;
    std::vector<float> sound, cleaned;
    const auto record = [&](int from, int to, float loudness) {
        sound.clear();
        cleaned.clear();
        for (int count = from; count < to; ++count) {
            const double time = start + count * 20;
            while (steadyTime() < time + 50)
                QTest::qSleep(5);
            if (count == 0)
                echoed = speaker.heardAt(time - 30); // the way through the room
            std::array<float, kPiece> heard;
            std::array<qint16, kPiece> piece;
            speaker.readHeard(echoed, heard.data(), kPiece);
            echoed += kPiece;
            for (int i = 0; i < kPiece; ++i) {
                const double moment = double(count * kPiece + i) / kSpeechRate;
                const double aah = std::max(std::sin(moment * 4 * 2 * std::numbers::pi), 0.) *
                                   std::sin(moment * 880 * 2 * std::numbers::pi);
                piece[i] = qint16(32767 * (0.5f * heard[i] + loudness * aah));
                sound.push_back(piece[i]);
            }
            cleaner.clean(piece.data(), time);
            cleaned.insert(cleaned.end(), piece.begin(), piece.end());
        }
    };
    record(0, 250, 0);
    record(250, 300, 0);
    QVERIFY(test::loudness(sound) > 1000);
    // Usually a hundredth is left; more on a computer too busy to keep the time, all of it without the
    // cleaner.
    QVERIFY2(test::loudness(cleaned) < 0.15 * test::loudness(sound),
             qPrintable(QString::number(test::loudness(cleaned) / test::loudness(sound))));

    // Whoever sits before the microphone gets through all the same.
    record(300, 350, 0.2f);
    const double spoken = test::tone(sound, kSpeechRate, 880);
    QVERIFY2(test::tone(cleaned, kSpeechRate, 880) > 0.5 * spoken,
             qPrintable(QString::number(test::tone(cleaned, kSpeechRate, 880) / spoken)));
}

} // namespace palvant::media

using palvant::media::VoiceCleanerTest;
PALVANT_SUITE(VoiceCleanerTest)

#include "VoiceCleanerTest.moc"
