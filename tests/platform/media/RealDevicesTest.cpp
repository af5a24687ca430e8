#include "platform/media/AudioDecoder.h"
#include "platform/media/Devices.h"
#include "platform/media/LoopBack.h"
#include "platform/media/Microphone.h"
#include "platform/media/Player.h"
#include "platform/media/SoundClip.h"
#include "platform/media/Speaker.h"
#include "platform/media/SpeechEncoder.h"
#include "support/GoFirst.h"
#include "support/Heard.h"
#include "support/Relay.h"
#include "support/SoundServers.h"
#include "support/Suite.h"
#include "support/Talk.h"

#include <QLocalServer>

namespace palvant::media {

// Tests the sound devices of a computer. The test starts a sound server, which simulates them.
class RealDevicesTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase();
    void cleanupTestCase();
    void recordsWhatIsSpoken();
    void playsWhatItGets();
    void playsWithoutGapsOnABusyComputer();
    void letsParticipantsHearThemselves();
    void playsItsOwnSounds();
    void keepsOutItsOwnEcho();
    void outlivesTheSoundServer();
    void outlivesAnAbsenceOfTheDevices_data();
    void outlivesAnAbsenceOfTheDevices();
    void doesNotWaitForTheSoundServer();
    void tellsThatTheSoundServerIsGone();
    void recordsOnAfterAStandstill();
    void knowsTheMicrophones();

private:
    void speak(QProcess &voice);
    std::vector<float> recordSpeaker(int seconds);

    QTemporaryDir m_directory;
    test::SoundServer m_server{qEnvironmentVariable("PALVANT_SOUND_SERVER") == "PipeWire"};
};

static const QString kFormat = "--raw --rate=16000 --format=s16le --channels=";

// Plays a voice into the microphone. It goes on for longer than a test takes.
void RealDevicesTest::speak(QProcess &voice) {
    QByteArray speech;
    for (const float sample : test::farSpeech()) {
        const qint16 value = qint16(sample * 32767);
        speech.append(reinterpret_cast<const char *>(&value), sizeof value);
    }
    const QString path = m_directory.filePath("voice");
    QFile file(path);
    QVERIFY(file.open(QFile::WriteOnly) && file.write(speech.repeated(20)) > 0);
    file.close();
    voice.start("pacat", ("--device=room " + kFormat + "1 " + path).split(' '));
}

// Records what comes out of the speaker.
std::vector<float> RealDevicesTest::recordSpeaker(int seconds) {
    QProcess recorder;
    recorder.start("parec", ("--device=speaker.monitor " + kFormat + "2").split(' '));
    QByteArray bytes;
    connect(&recorder, &QProcess::readyRead, this, [&] { bytes += recorder.readAll(); });
    const auto isThere = [&] { return bytes.size() > seconds * kSpeechRate * 2 * kChannels; };
    if (!test::waitFor(isThere))
        return {};
    recorder.terminate();
    recorder.waitForFinished();
    std::vector<float> left;
    for (const std::vector<float> both = test::toSamples(bytes); left.size() < both.size() / kChannels;)
        left.push_back(both[left.size() * kChannels]);
    return left;
}

void RealDevicesTest::initTestCase() {
    test::goFirst();
    m_server.start();
    m_server.plugIn();
    Devices::instance().use(Devices::Kind::Real);
    QTRY_COMPARE(Devices::instance().microphones(), (QStringList{"Microphone", "Echo"}));
}

void RealDevicesTest::cleanupTestCase() {
    Devices::instance().use(Devices::Kind::None);
    m_server.stop();
}

void RealDevicesTest::recordsWhatIsSpoken() {
    Microphone microphone;
    AudioDecoder decoder;
    std::vector<float> sound;
    const QObject end; // ends the connection below before `decoder` and `sound` are gone
    connect(&microphone, &Microphone::spoken, &end,
            [&](const QByteArray &message) { decoder.decode(message, sound); });
    const std::shared_ptr<void> use = microphone.open();

    QProcess voice;
    speak(voice);
    QTRY_VERIFY(microphone.activityLevel() > 50);
    sound.clear();
    QElapsedTimer clock;
    clock.start();
    // On a busy computer some sound comes late, but in the long run it comes as fast as it is spoken.
    const auto seconds = [&] { return double(sound.size()) / (kRate * kChannels); };
    QTRY_VERIFY(seconds() > 2 && std::abs(seconds() * 1000 / clock.elapsed() - 1) < 0.25);
    QVERIFY(test::loudness(sound) > 0.05);
    voice.terminate();
    voice.waitForFinished();
    QTRY_VERIFY(microphone.activityLevel() < 10);
}

void RealDevicesTest::playsWhatItGets() {
    test::Relay relay;
    rtmp::Stream played(&relay.connection);
    Player player(&played);
    played.play("s");
    QTRY_COMPARE(relay.players.size(), 1);

    rtmp::Stream published(&relay.connection);
    published.publish("s");
    SpeechEncoder encoder;
    int count = 0; // pieces
    QElapsedTimer clock;
    clock.start();
    QTimer timer;
    connect(&timer, &QTimer::timeout, this, [&] {
        for (; count * 20 < clock.elapsed(); ++count) {
            std::array<qint16, kPiece> piece;
            for (int i = 0; i < kPiece; ++i) {
                const double time = double(count * kPiece + i) / kSpeechRate;
                piece[i] = qint16(8000 * std::sin(time * 880 * 2 * std::numbers::pi));
            }
            published.send(rtmp::MessageType::Audio, count * 20, encoder.encode(piece.data()));
        }
    });
    timer.start(10);
    QTRY_VERIFY(test::heardTone(880) > 0.2);

    // A busy computer plays unevenly, so the purest of many moments counts.
    double purest = 0, loudness = 0;
    constexpr int kMoment = kSpeechRate / 20;
    const std::vector<float> sound = recordSpeaker(4);
    for (auto part = sound.begin(); sound.end() - part >= kMoment; part += kMoment) {
        const std::vector<float> moment(part, part + kMoment);
        const double purity = test::tone(moment, kSpeechRate, 880) / test::loudness(moment);
        if (purity > purest) {
            purest = purity;
            loudness = test::loudness(moment);
        }
    }
    QVERIFY2(purest > 0.9, qPrintable(QString::number(purest)));
    QVERIFY2(std::abs(loudness - 0.24) < 0.03, qPrintable(QString::number(loudness)));
    QTRY_VERIFY(player.statistics().delay < 0.3);
}

void RealDevicesTest::playsWithoutGapsOnABusyComputer() {
    class LateSource final : public Speaker::Source {
        void mix(float *samples, int pairs, double) override {
            QThread::msleep(40);
            std::fill_n(samples, pairs * kChannels, 0.2f);
        }
    } source;
    Speaker::instance().add(&source);
    const auto end = qScopeGuard([&] { Speaker::remove(&source); });
    const auto hasGap = [](const std::vector<float> &sound) {
        constexpr int kStart = kSpeechRate / 2; // a recording may begin with silence
        return sound.size() < kStart ||
               std::any_of(sound.begin() + kStart, sound.end(), [](float sample) { return sample < 0.1f; });
    };
    QTRY_VERIFY(!hasGap(recordSpeaker(2)));
}

void RealDevicesTest::letsParticipantsHearThemselves() {
    Microphone microphone;
    Microphone::Settings settings;
    settings.echo.isCancelled = false;
    microphone.setSettings(settings);
    const LoopBack loopBack(&microphone);
    QTRY_VERIFY(test::loudness(recordSpeaker(1)) < 0.01);
    QProcess voice;
    speak(voice);
    QTRY_VERIFY(microphone.activityLevel() > 50);
    QTRY_VERIFY(test::loudness(recordSpeaker(2)) > 0.05);
    voice.terminate();
    voice.waitForFinished();
    QTRY_VERIFY(microphone.activityLevel() < 10);
}

void RealDevicesTest::playsItsOwnSounds() {
    std::optional<SoundClip> clip;
    const auto isHeard = [&] {
        clip.emplace(":/assets/sounds/test.wav");
        return test::loudness(recordSpeaker(1)) > 0.1;
    };
    QTRY_VERIFY(isHeard());
    QTRY_COMPARE(clip->progress(), 1.);
    QCOMPARE(SoundClip("missing.wav").progress(), 1.);
}

// The microphone records only what the program plays: the voice of somebody far away.
void RealDevicesTest::keepsOutItsOwnEcho() {
    const test::Talk talk;
    Microphone microphone;
    Microphone::Settings settings;
    settings.device = "Echo";
    settings.echo.autoGain = false;
    microphone.setSettings(settings);
    AudioDecoder decoder;
    std::vector<float> sound;
    double through = 1; // how much of the last second's sound came through
    const QObject end;  // ends the connection below before these are gone
    connect(&microphone, &Microphone::spoken, &end, [&](const QByteArray &message) {
        decoder.decode(message, sound);
        if (sound.size() < kRate * kChannels)
            return;
        const double played = test::loudness(test::heard(1));
        if (played > 0.05)
            through = test::loudness(sound) / played;
        sound.clear();
    });
    const std::shared_ptr<void> use = microphone.open();
    QTRY_VERIFY(through < 0.05);
    settings.echo.isCancelled = false;
    microphone.setSettings(settings);
    QTRY_VERIFY(through > 0.7);
}

// The microphone records what the program plays. This works again after each restart of the sound server,
// which may answer a while before it has found its devices.
void RealDevicesTest::outlivesTheSoundServer() {
    const test::Talk talk;
    Microphone microphone;
    Microphone::Settings settings;
    settings.device = "Echo";
    settings.echo.isCancelled = false;
    microphone.setSettings(settings);
    QSignalSpy failed(&microphone, &Microphone::failed);
    QSignalSpy unplugged(&Devices::instance(), &Devices::changed);
    const std::shared_ptr<void> use = microphone.open();
    QTRY_VERIFY(microphone.activityLevel() > 50);
    for (const int search : {0, 0, 2500}) {
        m_server.stop();
        m_server.start();
        QVERIFY(!unplugged.wait(search));
        m_server.plugIn();
        QSignalSpy spoken(&microphone, &Microphone::spoken);
        QTRY_VERIFY(spoken.size() > 10);
        QTRY_VERIFY(microphone.activityLevel() > 50);
    }
    QCOMPARE(failed.size(), 0);
    QCOMPARE(unplugged.size(), 0);
}

void RealDevicesTest::outlivesAnAbsenceOfTheDevices_data() {
    QTest::addColumn<bool>("restarts");
    QTest::newRow("a headset changes from music to speech") << false;
    if (m_server.hasManager())
        QTest::newRow("the program that finds devices restarts") << true;
}

// While the devices are away, the server offers a speaker that nobody hears, and a microphone that records
// what is played there.
void RealDevicesTest::outlivesAnAbsenceOfTheDevices() {
    QFETCH(bool, restarts);
    const test::Talk talk;
    Microphone microphone;
    QSignalSpy failed(&microphone, &Microphone::failed);
    const std::shared_ptr<void> use = microphone.open();
    QSignalSpy spoken(&microphone, &Microphone::spoken);
    QTRY_VERIFY(spoken.size() > 10);

    QElapsedTimer away;
    away.start();
    if (restarts)
        m_server.stopManager();
    m_server.unplug();
    if (restarts)
        m_server.startManager();
    int loudest = 0;
    for (QDeadlineTimer end(500); !end.hasExpired(); QTest::qWait(10))
        loudest = std::max(loudest, microphone.activityLevel());
    QVERIFY2(loudest < 10, qPrintable(QString::number(loudest)));
    m_server.plugIn();
    // After two seconds the program takes the microphone for gone. A busy computer may need that long.
    const bool isBrief = away.elapsed() < 1500;

    QProcess voice;
    speak(voice);
    QTRY_VERIFY(microphone.activityLevel() > 50);
    voice.terminate();
    voice.waitForFinished();
    QTRY_VERIFY(test::loudness(recordSpeaker(1)) > 0.05);
    if (isBrief)
        QCOMPARE(failed.size(), 0);
}

// The sound server accepts the connection, but doesn't answer. The program goes on without sound, and has
// sound again when a server answers.
void RealDevicesTest::doesNotWaitForTheSoundServer() {
    m_server.stop();
    QFile::remove(m_server.socket());
    QLocalServer silent;
    QVERIFY(silent.listen(m_server.socket()));
    const test::Talk talk;
    double latest = steadyTime(), longest = 0; // time between two events
    QTimer timer;
    connect(&timer, &QTimer::timeout, this,
            [&] { longest = std::max(longest, steadyTime() - std::exchange(latest, steadyTime())); });
    timer.start(10);
    Microphone microphone;
    std::shared_ptr<void> use = microphone.open();
    QTRY_VERIFY(silent.hasPendingConnections());
    QTest::qWait(3000);
    use = nullptr;
    QTest::qWait(100);
    QVERIFY2(longest < 1000, qPrintable(QString::number(longest)));

    silent.close();
    while (const QLocalSocket *socket = silent.nextPendingConnection())
        delete socket;
    m_server.start();
    m_server.plugIn();
    QTRY_VERIFY(test::loudness(recordSpeaker(1)) > 0.05);
}

// Otherwise the participant would speak on, and nobody would hear them.
void RealDevicesTest::tellsThatTheSoundServerIsGone() {
    const QScopedValueRollback silence(Microphone::longestSilence, 1000.);
    Microphone microphone;
    QSignalSpy spoken(&microphone, &Microphone::spoken), failed(&microphone, &Microphone::failed);
    const std::shared_ptr<void> use = microphone.open();
    QTRY_VERIFY(spoken.size() > 10);
    m_server.stop();
    QTRY_COMPARE(failed.size(), 1);
    Microphone::longestSilence = 15'000;
    spoken.clear();
    m_server.start();
    m_server.plugIn();
    QTRY_VERIFY(spoken.size() > 10); // the settings show again how loud it is
}

// Nothing is wrong with the microphone of a laptop that was closed for a while. When it is opened, the sound
// server comes back a little later than the program.
void RealDevicesTest::recordsOnAfterAStandstill() {
    const QScopedValueRollback silence(Microphone::longestSilence, 5000.);
    Microphone microphone;
    QSignalSpy spoken(&microphone, &Microphone::spoken), failed(&microphone, &Microphone::failed);
    const std::shared_ptr<void> use = microphone.open();
    QTRY_VERIFY(spoken.size() > 10);
    const QString sleep = "kill -STOP %1 %2; sleep 6; kill -CONT %1; sleep 1; kill -CONT %2";
    const auto program = QCoreApplication::applicationPid();
    QVERIFY(QProcess::startDetached("sh", {"-c", sleep.arg(program).arg(m_server.processId())}));
    QTest::qWait(2000); // the program stands still meanwhile
    spoken.clear();
    QTRY_VERIFY(spoken.size() > 10);
    QCOMPARE(failed.size(), 0);
}

// The microphone that is chosen in the settings of the computer comes first.
void RealDevicesTest::knowsTheMicrophones() {
    Devices &devices = Devices::instance();
    QCOMPARE(devices.microphones(), (QStringList{"Microphone", "Echo"}));
    QVERIFY(test::run("pactl", "set-default-source echo"));
    QTRY_COMPARE(devices.microphones(), (QStringList{"Echo", "Microphone"}));
    QVERIFY(test::run("pactl", "load-module module-remap-source master=room.monitor source_name=second "
                               "source_properties=device.description=Microphone"));
    QTRY_COMPARE(devices.microphones(), (QStringList{"Echo", "Microphone", "Microphone 2"}));
    QCOMPARE(devices.microphoneId("Microphone 2"), "second");
    QVERIFY(test::run("pactl", "set-default-source second"));
    QTRY_COMPARE(devices.microphones(), (QStringList{"Microphone 2", "Microphone", "Echo"}));
}

} // namespace palvant::media

using palvant::media::RealDevicesTest;
PALVANT_SUITE(RealDevicesTest)

#include "RealDevicesTest.moc"
