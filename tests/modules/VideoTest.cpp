#include "ShareGuest.h"
#include "core/PlayerType.h"
#include "lib/clock/Sleep.h"
#include "lib/texts/Resource.h"
#include "modules/share/model/VideoShareArea.h"
#include "modules/share/views/LocalFilesVideoPlayer.h"
#include "modules/share/views/StreamVideoPlayer.h"
#include "modules/share/views/UniversalVideoControls.h"
#include "modules/share/views/UniversalVideoView.h"
#include "platform/media/Devices.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/ScrubBar.h"
#include "support/Clip.h"
#include "support/Film.h"
#include "support/Suite.h"
#include "support/Texts.h"
#include "support/WebFile.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::share;
using room::Area;
using room::Room;

namespace {

bool isNear(double one, double other) {
    return std::abs(one - other) < 0.3;
}

QString said(const QWidget &view) {
    QStringList lines;
    for (const Label *line : view.findChildren<Label *>()) {
        if (line->isVisible())
            lines += line->text();
    }
    return lines.join(' ');
}

// Sends a film into the room, as the server does.
class Broadcast final : public QObject {
public:
    Broadcast(Room &room, const QString &name, QList<rtmp::Message> messages) {
        m_clock.start();
        connect(&m_timer, &QTimer::timeout, this, [this, &room, name, messages, next = 0]() mutable {
            for (; next < messages.size() && messages[next].time <= m_clock.elapsed(); ++next) {
                rtmp::Message message = messages[next];
                message.time += 50'000; // the times of a stream needn't begin at 0
                room.streams.send(name, message);
            }
        });
        m_timer.start(10);
    }

private:
    QElapsedTimer m_clock;
    QTimer m_timer;
};

} // namespace

// Videos that everybody in the room watches together.
class VideoTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QVERIFY(test::installTexts());
        media::Devices::instance().use(media::Devices::Kind::Test);
    }
    void cleanup() {
        PlayerType::setType(PlayerType::MOBILE);
        PlayerType::setRuntime({});
    }

    void asksForTheStreamByName_data() {
        QTest::addColumn<QString>("file");
        QTest::addColumn<QString>("system");
        QTest::addColumn<QString>("name");
        QTest::newRow("mp4") << "lecture.mp4"
                             << ""
                             << "mp4:videov";
        QTest::newRow("another case") << "lecture.MP4"
                                      << ""
                                      << "videov";
        QTest::newRow("another ending") << "lecture.mp4.avi"
                                        << ""
                                        << "videov";
        QTest::newRow("no ending") << "lecture"
                                   << ""
                                   << "videov";
        QTest::newRow("nothing else") << "mp4"
                                      << ""
                                      << "mp4:videov";
        QTest::newRow("iOS") << "lecture.mp4" << RuntimeInfo::IOS << "videov_videoIOs";
    }
    void asksForTheStreamByName() {
        QFETCH(QString, file);
        QFETCH(QString, system);
        QFETCH(QString, name);
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB); // at a computer, participants can control videos
        share(room, {.type = Area::VIDEO}, {.type = "video", .fileName = file});
        if (!system.isEmpty())
            PlayerType::setRuntime({.system = system});
        const StreamVideoPlayer player(client.area<VideoShareArea>("v"));
        QTRY_COMPARE(room.streams.plays(), QStringList{name});
    }

    void everybodySeesTheUploadedVideo() {
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB); // at a computer, participants can control videos
        share(room, {.type = Area::VIDEO, .duration = 40, .isPlaying = true, .position = 20'000},
              {.type = "video", .fileName = "film.avi"});
        const auto area = client.area<VideoShareArea>("v");
        StreamVideoPlayer player(area);
        player.resize(600, 500);
        player.show();
        auto &bar = *player.findChild<VideoBar *>();
        QTRY_COMPARE(room.streams.players("videov"), 1u);
        const Broadcast broadcast(room, "videov",
                                  test::makeFilm(m_directory.filePath("f"), test::fadingFilm(10)));
        QTRY_VERIFY(test::timeSeen(player) > 1);
        QTRY_VERIFY(isNear(player.currentTime(), 20 + test::timeSeen(player)));
        QTRY_COMPARE(bar.time->text(), "0:22 / 0:40");

        bar.pause->click();
        QTRY_VERIFY(!area->isPlaying);
        QVERIFY(bar.play->isVisible());
        const QString stands = bar.time->text();
        QTRY_VERIFY(test::timeSeen(player) > 3.5); // the stream itself goes on for a while
        QCOMPARE(bar.time->text(), stands);

        bar.scrubBar->setValue(5'000);
        bar.play->click();
        QTRY_VERIFY(area->isPlaying);
        QTRY_VERIFY(player.currentTime() > 5 && player.currentTime() < 20);
        room.call("share", "finishVideo", {"v"});
        QTRY_COMPARE(bar.time->text(), "0:40 / 0:40");
        room.forget();
        bar.play->click(); // plays it from the beginning
        QVERIFY(room.waitFor("share.playVideo"));
        QCOMPARE(room.commands(), QStringList({"share.seekVideo", "share.playVideo"}));
        QTRY_VERIFY(area->isPlaying && !area->finished);

        rtmp::Stream another(PVAPI::getNetConnection());
        another.publish("videov");
        QTRY_COMPARE(room.streams.plays(), (QStringList{"videov", "videov"}));
    }

    void aPausedVideoTellsWhereItGoesOn() {
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB);
        share(room, {.type = Area::VIDEO, .duration = 40, .position = 20'000}, {.type = "video"});
        const StreamVideoPlayer player(client.area<VideoShareArea>("v"));
        const Label &time = *player.findChild<VideoBar *>()->time;
        QCOMPARE(time.text(), "0:20 / 0:40");
        room.call("share", "seekVideo", {"v", 31'000});
        QTRY_COMPARE(time.text(), "0:31 / 0:40");
    }

    void saysWhyThereIsNoPicture() {
        Room room;
        const test::ShareGuest client(room);
        SteppedClock clock;
        const auto area = std::make_shared<VideoShareArea>();
        area->width = area->height = 400;
        StreamVideoPlayer player(area);
        player.show();
        const auto says = [&](const QString &key) { return said(player).contains(text("share", key)); };
        QVERIFY(!says("videoNotBegun")); // it may be about to play
        clock.step(1200);
        QVERIFY(says("videoNotBegun"));
        area->isPlaying = true;
        QVERIFY(!says("videoNotBegun"));
        area->setOffset(20'000);
        area->isPlaying = false;
        clock.step(1200);
        QVERIFY(says("videoPaused"));
        QImage picture(400, 400, QImage::Format_RGB32);
        emit area->netStream()->playback().frameDue(media::Frame(picture));
        clock.step(1200);
        QVERIFY(!says("videoPaused"));
    }

    void fits_data() {
        QTest::addColumn<QSize>("video");
        QTest::addColumn<QSize>("room");
        QTest::addColumn<double>("scale");
        QTest::newRow("high") << QSize(640, 480) << QSize(800, 450) << 0.9375;
        QTest::newRow("wide") << QSize(640, 360) << QSize(800, 600) << 1.25;
        QTest::newRow("small") << QSize(64, 48) << QSize(800, 600) << 3.;
        QTest::newRow("large") << QSize(6400, 4800) << QSize(800, 600) << 0.2;
        QTest::newRow("only sound") << QSize(0, 0) << QSize(800, 600) << 1.;
    }
    void fits() {
        QFETCH(QSize, video);
        QFETCH(QSize, room);
        QFETCH(double, scale);
        const auto area = std::make_shared<VideoShareArea>();
        area->width = video.width();
        area->height = video.height();
        Room meeting;
        const test::ShareGuest client(meeting);
        StreamVideoPlayer player(area);
        player.show();
        player.resize(room + QSize(0, player.findChild<VideoBar *>()->sizeHint().height()));
        QCOMPARE(player.scale(), scale);
        QCOMPARE(player.findChild<QScrollArea *>()->isVisible(), !video.isEmpty());

        player.setScale(1);
        QVERIFY(!player.isFitted());
        QList<double> scales;
        for (int i = 0; i < 5; ++i) {
            player.decreaseScale();
            scales += player.scale();
        }
        player.increaseScale();
        QCOMPARE(scales + QList{player.scale()}, (QList{0.75, 0.5, 0.25, 0.2, 0.2, 0.45}));
        player.fitVideo();
        QCOMPARE(player.scale(), scale);
    }

    void everybodySeesTheLinkedFilm() {
        const QString path = m_directory.filePath("film.mp4");
        QVERIFY(test::run("ffmpeg", "-v error " + test::fadingFilm(20) + path));
        QFile file(path);
        QVERIFY(file.open(QFile::ReadOnly));
        test::WebFile web(file.readAll());
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB); // at a computer, participants can control videos
        // The server sends the link only after the area.
        room.share.add(
            {.type = Area::LINKED_VIDEO, .id = "v", .resource = "r", .isPlaying = true, .position = 3'000});
        QTRY_VERIFY(client.area<ExternalVideoShareArea>("v"));
        const auto area = client.area<ExternalVideoShareArea>("v");
        UniversalVideoView view(area);
        view.resize(600, 400);
        view.show();
        room.resources.add({.id = "r", .convertStatus = "converted", .path = web.address(), .type = "url"});
        QTRY_VERIFY(view.findChild<LocalFilesVideoPlayer *>());
        auto &player = *view.findChild<LocalFilesVideoPlayer *>();
        QTRY_VERIFY(test::timeSeen(view) > 4);
        // At the end of the film, every view shows the same.
        const auto shows = [&](double time) { return time < 18 && isNear(test::timeSeen(view), time); };
        QTRY_VERIFY(shows(area->place() / 1000));

        auto &controls = *view.findChild<UniversalVideoControls *>();
        controls.pause->click();
        QTRY_VERIFY(!area->playing);
        QVERIFY(isNear(player.currentTime(), area->place() / 1000));
        controls.scrubBar->setValue(12'000);
        QTRY_VERIFY(isNear(test::timeSeen(view), 12));
        QCOMPARE(player.currentTime(), 12.);
        controls.play->click();
        QTRY_VERIFY(test::timeSeen(view) > 13);
        QTRY_VERIFY(shows(area->place() / 1000));

        // The room doesn't wait for a computer that sleeps.
        const double before = area->place();
        Sleep::pretended += 3'000;
        QVERIFY(area->place() >= before + 3'000);
        QTRY_VERIFY(shows(area->place() / 1000));

        // A view that is opened now shows the same moment.
        UniversalVideoView other(area);
        other.show();
        QTRY_VERIFY(test::timeSeen(other) > 13);
        QTRY_VERIFY(shows(test::timeSeen(other)));

        // The film stops at its end.
        room.call("share", "seekExternalVideo", {"v", 19'500});
        QTRY_COMPARE(player.currentTime(), player.duration());
        QTRY_VERIFY(controls.play->isVisible());
        room.forget();
        controls.play->click();
        controls.scrubBar->setValue(1'000);
        QVERIFY(room.waitFor("share.seekExternalVideo"));
        QVERIFY(!room.commands().contains("share.playExternalVideo"));
        QTRY_VERIFY(player.currentTime() > 1.3 && player.currentTime() < 5); // the room has not paused it
    }

    void everybodySeesTheHostedClip_data() {
        QTest::addColumn<QString>("link");
        QTest::newRow("YouTube") << "https://www.youtube.com/watch?v=abcdefghijk";
        QTest::newRow("Vimeo") << "https://vimeo.com/1084537";
    }
    void everybodySeesTheHostedClip() {
        QFETCH(QString, link);
        test::Clip::use();
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB); // at a computer, participants can control videos
        share(room, {.type = Area::LINKED_VIDEO, .isPlaying = true, .position = 20'000},
              {.path = link, .type = "url"});
        const auto area = client.area<ExternalVideoShareArea>("v");
        SteppedClock clock;
        UniversalVideoView view(area);
        view.show();
        test::Clip &clip = test::Clip::of(view);
        auto &controls = *view.findChild<UniversalVideoControls *>();
        const auto isInStep = [&](double after) {
            clock.step(after);
            return isNear(clip.time(), area->place() / 1000);
        };
        QTRY_COMPARE(clip.state(), test::Clip::Buffering);
        QVERIFY(isInStep(3'000));
        QCOMPARE(clip.width(), view.width());
        QVERIFY(clip.isVisible());
        clip.stall(2'000);
        QVERIFY(isInStep(5'000));

        controls.pause->click();
        QTRY_COMPARE(clip.state(), test::Clip::Paused);
        QVERIFY(isInStep(5'000));
        controls.scrubBar->setValue(50'000);
        QTRY_COMPARE(clip.time(), 50);
        QCOMPARE(clip.state(), test::Clip::Paused);
        controls.play->click();
        QTRY_COMPARE(clip.state(), test::Clip::Buffering);
        QVERIFY(isInStep(3'000));

        // The clip stops at its end, also in a view that is opened then. It goes on from the position that
        // the room chooses.
        clock.step(60'000);
        QCOMPARE(clip.time(), test::Clip::LENGTH);
        QVERIFY(controls.play->isVisible());
        UniversalVideoView late(area);
        const test::Clip &lateClip = test::Clip::of(late);
        QTRY_COMPARE(lateClip.state(), test::Clip::Buffering);
        clock.step(2'000);
        QCOMPARE(lateClip.time(), test::Clip::LENGTH);
        controls.scrubBar->setValue(10'000);
        QTRY_VERIFY(clip.time() < 20);
        QVERIFY(isInStep(3'000));
        QVERIFY(isNear(lateClip.time(), clip.time()));

        clip.fail(150);
        QVERIFY(!controls.isVisible() && !clip.isVisible());
        QCOMPARE(said(view), text("share", "uniAlert101150"));
    }

    // Some services tell the length of a clip only when it plays.
    void aClipOfUnknownLengthCanBeSteered() {
        test::Clip::use();
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB);
        share(room, {.type = Area::LINKED_VIDEO, .position = 20'000},
              {.path = "https://youtu.be/abcdefghijk", .type = "url"});
        const auto area = client.area<ExternalVideoShareArea>("v");
        SteppedClock clock;
        UniversalVideoView view(area);
        view.show();
        const test::Clip &clip = test::Clip::of(view);
        auto &controls = *view.findChild<UniversalVideoControls *>();
        QTRY_COMPARE(clip.state(), test::Clip::Paused);
        controls.play->click();
        QTRY_COMPARE(clip.state(), test::Clip::Buffering);
        controls.pause->click();
        QTRY_COMPARE(clip.state(), test::Clip::Paused);
        QCOMPARE(area->place(), 20'000);
    }

    void whatNobodySeesIsSilentAndInStep() {
        test::Clip::use();
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB);
        share(room, {.type = Area::LINKED_VIDEO, .isPlaying = true, .position = 20'000},
              {.path = "https://youtu.be/abcdefghijk", .type = "url"});
        const auto area = client.area<ExternalVideoShareArea>("v");
        SteppedClock clock;
        QWidget window; // hidden from the start
        auto *view = new UniversalVideoView(area, &window);
        const test::Clip &clip = test::Clip::of(*view);
        QTRY_COMPARE(clip.state(), test::Clip::Buffering);
        clock.step(3'000);
        QVERIFY(isNear(clip.time(), area->place() / 1000));
        const auto film = std::make_shared<VideoShareArea>();
        new StreamVideoPlayer(film, &window);
        const media::Playback &playback = film->netStream()->playback();
        for (const bool isSeen : {false, true, false}) {
            window.setVisible(isSeen);
            QTRY_COMPARE(clip.volume(), double(isSeen));
            QTRY_COMPARE(playback.volume(), double(isSeen));
        }
    }

    void triesAgainToReachTheService() {
        test::Clip::use();
        Room room;
        const test::ShareGuest client(room);
        share(room, {.type = Area::LINKED_VIDEO, .isPlaying = true},
              {.path = "https://youtu.be/abcdefghijk", .type = "url"});
        SteppedClock clock;
        UniversalVideoView view(client.area<ExternalVideoShareArea>("v"));
        view.show();
        test::Clip::of(view).loseService();
        QCOMPARE(said(view), text("share", "clipUnreachable"));
        const QPointer<QWidget> lost(&test::Clip::of(view));
        view.hide();
        clock.step(30'000);
        QVERIFY(lost); // there is no new try while nobody looks
        view.show();
        clock.step(10'000);
        QVERIFY(!lost);
        QTRY_COMPARE(test::Clip::of(view).state(), test::Clip::Buffering);
        QVERIFY(test::Clip::of(view).isVisible());
        QVERIFY(view.findChild<UniversalVideoControls *>()->isVisible());
    }

    void saysWhatCantBePlayed_data() {
        QTest::addColumn<QString>("link");
        QTest::addColumn<QString>("notice");
        QTest::newRow("a clip without an id")
            << "https://www.youtube.com/watch?v=short" << text("share", "noClipInLink");
        QTest::newRow("a service without a player")
            << "http://imba.tv/1" << text("share", "clipOnlyInBrowser");
        QTest::newRow("no such file") << "files/none.mp4" << text("share", "filmCantBePlayed");
        QTest::newRow("no film") << "http://127.0.0.1:1/film.mp4" << text("share", "filmCantBePlayed");
    }
    void saysWhatCantBePlayed() {
        QFETCH(QString, link);
        QFETCH(QString, notice);
        Room room;
        const test::ShareGuest client(room);
        PlayerType::setType(PlayerType::WEB); // at a computer, participants can control videos
        share(room, {.type = Area::LINKED_VIDEO}, {.path = link, .type = "url"});
        UniversalVideoView view(client.area<ExternalVideoShareArea>("v"));
        view.show();
        // The server may only be busy, so the client tries for a while.
        QTRY_COMPARE(said(view), notice);
        QVERIFY(!view.findChild<UniversalVideoControls *>()->isVisible());
    }

    // The link is the path of a film on this computer, which must not be opened. The portal names no address
    // for files, so nothing stands before the path.
    void opensNoFilmOfTheParticipantsOwn() {
        const QString path = m_directory.filePath("own.mp4");
        QVERIFY(test::run("ffmpeg", "-v error " + test::fadingFilm(1) + path));
        Room room;
        room.portal.parameters["filesAddress"] = "";
        const test::ShareGuest client(room);
        share(room, {.type = Area::LINKED_VIDEO}, {.path = path, .type = "url"});
        UniversalVideoView view(client.area<ExternalVideoShareArea>("v"));
        view.show();
        QTRY_COMPARE(said(view), text("share", "filmCantBePlayed"));
        QVERIFY(!view.findChild<LocalFilesVideoPlayer *>());
    }

private:
    // Adds the resource and the area, and waits until the client has them.
    static void share(Room &room, Area area, room::Resource resource) {
        resource.id = area.resource = "r";
        room.resources.add(resource);
        area.id = "v";
        room.share.add(area);
        QTRY_VERIFY(PVAPI::shareGetShareAreaById("v"));
    }

    QTemporaryDir m_directory;
};

PALVANT_SUITE(VideoTest)
#include "VideoTest.moc"
