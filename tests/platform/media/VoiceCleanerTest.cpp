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
    int count = 0;
    // Tells whether the computer kept the time: a piece that comes late is no echo of what is heard then.
    const auto record = [&](int pieces, float loudness) {
        sound.clear();
        cleaned.clear();
        bool isInTime = true;
        for (const int end = count + pieces; count < end; ++count) {
            const double time = start + count * 20;
            while (steadyTime() < time + 50)
                QTest::qSleep(5);
            isInTime &= steadyTime() < time + 70;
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
        return isInTime;
    };
    record(250, 0);
    for (int tries = 0; !record(50, 0) && tries < 10; ++tries)
        ;
    QVERIFY(test::loudness(sound) > 1000);
    QVERIFY2(test::loudness(cleaned) < 0.05 * test::loudness(sound),
             qPrintable(QString::number(test::loudness(cleaned) / test::loudness(sound))));

    // Whoever sits before the microphone gets through all the same.
    record(50, 0.2f);
    const double spoken = test::tone(sound, kSpeechRate, 880);
    QVERIFY2(test::tone(cleaned, kSpeechRate, 880) > 0.5 * spoken,
             qPrintable(QString::number(test::tone(cleaned, kSpeechRate, 880) / spoken)));
}

} // namespace palvant::media

using palvant::media::VoiceCleanerTest;
PALVANT_SUITE(VoiceCleanerTest)

#include "VoiceCleanerTest.moc"
