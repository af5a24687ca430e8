#include "platform/media/Camera.h"
#include "platform/media/Devices.h"
#include "platform/media/Microphone.h"
#include "platform/media/Player.h"
#include "platform/media/Publisher.h"
#include "platform/media/VideoDisplay.h"
#include "support/Heard.h"
#include "support/Relay.h"
#include "support/SlowLine.h"
#include "support/Suite.h"

namespace palvant::media {

// Pictures and sound go from the test camera and the test microphone over a server to the screen and the
// speaker.
class MediaRoadTest : public QObject {
    Q_OBJECT

private slots:
    void init();
    void cleanup();
    void seesAndHears_data();
    void seesAndHears();
    void keepsVolumeFromPlayToPlay();
    void sendsSilenceWhileTheMicrophoneIsAway();
    void leavesOutPicturesOnASlowLine();
    void followsTheSettings();
    void opensDevicesWhileTheyAreNeeded();
    void worksWithoutDevices();
    void leavesOutDamagedPictures();

private:
    void publish();

    std::unique_ptr<test::Relay> m_relay;
    std::unique_ptr<Camera> m_camera;
    std::unique_ptr<Microphone> m_microphone;
    std::unique_ptr<rtmp::Stream> m_published;
    std::unique_ptr<Publisher> m_publisher;
    std::unique_ptr<rtmp::Stream> m_played;
    std::unique_ptr<Player> m_player;
};

void MediaRoadTest::init() {
    Devices::instance().use(Devices::Kind::Test);
    m_relay = std::make_unique<test::Relay>();
    m_camera = std::make_unique<Camera>();
    m_microphone = std::make_unique<Microphone>();
    m_published = std::make_unique<rtmp::Stream>(&m_relay->connection);
    m_publisher = std::make_unique<Publisher>(m_published.get());
    m_played = std::make_unique<rtmp::Stream>(&m_relay->connection);
    m_player = std::make_unique<Player>(m_played.get());
}

void MediaRoadTest::cleanup() {
    m_player = nullptr;
    m_publisher = nullptr;
}

// Publishes both devices. The player plays already.
void MediaRoadTest::publish() {
    m_played->play("s");
    QTRY_COMPARE(m_relay->players.size(), 1);
    m_publisher->setCamera(m_camera.get());
    m_publisher->setMicrophone(m_microphone.get());
    m_published->publish("s");
}

void MediaRoadTest::seesAndHears_data() {
    QTest::addColumn<bool>("useH264");
    QTest::newRow("H.264") << true;
    QTest::newRow("plain") << false;
}

void MediaRoadTest::seesAndHears() {
    QFETCH(bool, useH264);
    VideoDisplay display;
    display.resize(400, 240);
    display.show();
    display.attach(m_player.get());
    Camera::Settings settings = m_camera->settings();
    settings.useH264 = useH264;
    m_camera->setSettings(settings);
    publish();

    QTRY_COMPARE(display.frame().size(), QSize(320, 240));
    const QImage seen = display.grab().toImage();
    const auto isLike = [&](QPoint place, QColor color) {
        const QColor there = seen.pixelColor(place);
        return std::abs(there.red() - color.red()) + std::abs(there.green() - color.green()) +
                   std::abs(there.blue() - color.blue()) <
               40;
    };
    QVERIFY(isLike({60, 10}, "#a03020"));
    QVERIFY(isLike({200, 230}, "#c06020"));
    QVERIFY(isLike({340, 10}, "#c09020"));
    QCOMPARE(seen.pixelColor(20, 120), display.palette().window().color()); // beside the picture

    QTRY_VERIFY(test::heardTone(440) > 0.2);
    QTRY_VERIFY(test::heardTone(440) > 0.95 * test::heardLoudness());
    QVERIFY(m_player->time() > 0);

    m_played->close();
    QTRY_VERIFY(display.frame().isNull());
    QTRY_VERIFY(test::heardLoudness() < 0.01);
}

void MediaRoadTest::keepsVolumeFromPlayToPlay() {
    publish();
    m_player->setVolume(0.5);
    QTRY_VERIFY(std::abs(test::heardTone(440) - 0.12) < 0.01);
    m_player->setVolume(10); // louder than possible: it only comes close to a full tone
    QTRY_VERIFY(test::heardLoudness() > 0.9);
    QTRY_VERIFY(test::heardTone(440) > 0.9);

    m_player->setMuted(true);
    QTRY_VERIFY(test::heardLoudness() < 0.01);
    m_played->play("s");
    QTRY_COMPARE(m_relay->players.size(), 2);
    const quint32 time = m_played->time();
    QTRY_VERIFY(m_played->time() > time + 200);
    QVERIFY(test::heardLoudness() < 0.01);
    m_player->setMuted(false);
    QTRY_VERIFY(test::heardLoudness() > 0.9);
}

void MediaRoadTest::sendsSilenceWhileTheMicrophoneIsAway() {
    publish();
    QTRY_VERIFY(test::heardTone(440) > 0.2);
    m_publisher->setMicrophone(nullptr);
    QTRY_VERIFY(test::heardLoudness() < 0.01);
    const quint64 bytes = m_played->bytes().audio;
    QTRY_VERIFY(m_played->bytes().audio > bytes + 500);
    QVERIFY(test::heardLoudness() < 0.01);
    m_publisher->setMicrophone(m_microphone.get());
    QTRY_VERIFY(test::heardTone(440) > 0.2);
}

void MediaRoadTest::leavesOutPicturesOnASlowLine() {
    test::SlowLine line(m_relay->port());
    m_relay->connection.open(QString("rtmp://localhost:%1/a").arg(line.port()));
    QSignalSpy arrived(m_played.get(), &rtmp::Stream::received);
    Microphone::Settings unheard;
    unheard.gain = 0;
    unheard.silenceLevel = 1;
    m_microphone->setSettings(unheard); // only pictures are sent
    publish();
    QTRY_VERIFY(arrived.size() > 3);

    line.block(true);
    m_published->send(rtmp::MessageType::Video, 0, QByteArray(10 << 20, 0));
    QSignalSpy taken(m_camera.get(), &Camera::frameTaken);
    QTRY_VERIFY(taken.size() > 3); // by now all earlier pictures are sent
    const qsizetype unsent = m_published->unsent();
    QTRY_VERIFY(taken.size() > 10);
    QVERIFY(m_published->unsent() <= unsent);

    line.block(false);
    arrived.clear();
    QTRY_VERIFY(arrived.size() > 3);
}

void MediaRoadTest::followsTheSettings() {
    publish();
    QTRY_COMPARE(m_player->frame().size(), QSize(320, 240));
    Camera::Settings settings = m_camera->settings();
    settings.device = "back";
    settings.size = {160, 90};
    m_camera->setSettings(settings);
    QTRY_COMPARE(m_player->frame().size(), QSize(160, 90));
    // The first picture in the new size may still be one that the front camera took.
    const auto isFromTheBack = [&] {
        const QColor corner = m_player->frame().image().pixelColor(2, 2);
        return corner.blue() > corner.red();
    };
    QTRY_VERIFY(isFromTheBack());

    QTRY_VERIFY(test::heardTone(440) > 0.2);
    Microphone::Settings silent = m_microphone->settings();
    silent.gain = 0;
    m_microphone->setSettings(silent);
    QTRY_VERIFY(test::heardLoudness() < 0.01);
    QCOMPARE(m_microphone->activityLevel(), 0);
    silent.silenceLevel = 1;
    m_microphone->setSettings(silent);
    QTRY_VERIFY(m_player->statistics().audio.bytesPerSecond == 0);
    m_microphone->setSettings({});

    m_publisher->setCamera(nullptr);
    const quint64 bytes = m_played->bytes().audio;
    QTRY_VERIFY(m_played->bytes().audio > bytes + 1000); // the sound goes on
}

void MediaRoadTest::opensDevicesWhileTheyAreNeeded() {
    QSignalSpy frames(m_camera.get(), &Camera::frameTaken);
    VideoDisplay first, second;
    first.attach(m_camera.get());
    second.attach(m_camera.get());
    QTRY_VERIFY(frames.size() > 1);
    first.detach();
    frames.clear();
    QTRY_VERIFY(frames.size() > 1);
    QVERIFY(first.frame().isNull());
    second.detach();
    QCoreApplication::processEvents();
    frames.clear();
    QSignalSpy spoken(m_microphone.get(), &Microphone::spoken);
    std::shared_ptr<void> use = m_microphone->open();
    QTRY_VERIFY(spoken.size() > 10);
    QCOMPARE(frames.size(), 0);

    // So many threads come and go that the system takes back the memory of the microphone's first one.
    use = nullptr;
    std::array<QThread, 100> threads;
    for (QThread &thread : threads)
        thread.start();
    for (QThread &thread : threads) {
        thread.quit();
        thread.wait();
    }
    spoken.clear();
    use = m_microphone->open();
    QTRY_VERIFY(spoken.size() > 10);
}

void MediaRoadTest::worksWithoutDevices() {
    Devices::instance().use(Devices::Kind::None);
    QSignalSpy noCamera(m_camera.get(), &Camera::failed);
    QSignalSpy noMicrophone(m_microphone.get(), &Microphone::failed);
    publish();
    QTRY_COMPARE(noCamera.size(), 1);
    QTRY_COMPARE(noMicrophone.size(), 1);

    // A device that is plugged in is used at once.
    Devices::instance().use(Devices::Kind::Test);
    QTRY_VERIFY(!m_player->frame().isNull());
    QTRY_VERIFY(test::heardTone(440) > 0.2);
}

void MediaRoadTest::leavesOutDamagedPictures() {
    const Camera::Settings usual = m_camera->settings();
    Camera::Settings damaged = usual;
    damaged.size = {}; // now the test camera gives empty pictures
    m_camera->setSettings(damaged);
    publish();
    QTRY_VERIFY(test::heardTone(440) > 0.2);
    m_camera->setSettings(usual);
    QTRY_VERIFY(!m_player->frame().isNull());
}

} // namespace palvant::media

using palvant::media::MediaRoadTest;
PALVANT_SUITE(MediaRoadTest)

#include "MediaRoadTest.moc"
