#include "modules/share/views/HostedVideoPlayer.h"
#include "support/Suite.h"

#include <QSignalSpy>

using namespace palvant;
using share::HostedVideoPlayer;

namespace {

// These scripts take the place of those of the video services, and play a clip of 100 seconds. The clip
// starts like those of the services. One of the services knows the length of a clip only when it has played.
const QByteArray kClip = R"(
class Clip {
    constructor() { this.place = 0; this.since = 0; this.state = -1 }
    get time() { return Math.min(this.place + (this.state == 1 ? (Date.now() - this.since) / 1000 : 0), 100) }
    set(state, place = this.time) {
        this.place = place;
        this.since = Date.now();
        this.state = state;
        this.hasPlayed ||= state == 1;
        this.told(state);
    }
}
)";
const QByteArray kYouTube = "<script>" + kClip + R"(
var YT = { Player: class extends Clip {
    constructor(element, { videoId, playerVars, events }) {
        super();
        this.told = state => events.onStateChange({ data: state });
        setTimeout(() => {
            events.onReady({});
            if (!/^https:.+/.test(playerVars.origin)) return events.onError({ data: 153 });
            if (videoId != "abcdefghijk") return events.onError({ data: 150 });
            this.set(5, playerVars.start);
        }, 20);
    }
    playVideo() { this.set(3); setTimeout(() => this.state == 3 && this.set(1), 50) }
    pauseVideo() { this.set(2) }
    seekTo(seconds) { const paused = this.state == 2; this.set(3, seconds); this.set(paused ? 2 : 1) }
    getCurrentTime() { return this.time }
    getDuration() { return this.hasPlayed ? 100 : 0 }
    getVideoLoadedFraction() { return 0.5 }
    setVolume() {}
} };
setTimeout(() => onYouTubeIframeAPIReady());
</script>)";
const QByteArray kVimeo = "<script>" + kClip + R"(
var Vimeo = { Player: class extends Clip {
    constructor(element, { id }) {
        super();
        this.id = id;
        this.heard = {};
        this.told = state => this.tell(["ended", "play", "pause"][state]);
        setInterval(() => this.state == 1 && this.tell("timeupdate"), 20);
    }
    tell(event) { (this.heard[event] || []).forEach(hear => hear({ seconds: this.time, duration: 100 })) }
    on(event, hear) { (this.heard[event] ||= []).push(hear) }
    off(event) { delete this.heard[event] }
    async ready() { if (this.id != "abcdefghijk") throw new Error("not found") }
    async play() { this.set(1) }
    async pause() { this.set(2) }
    async setCurrentTime(seconds) {
        if (seconds > 100) throw new RangeError("after the end");
        this.place = seconds;
        this.since = Date.now();
        this.tell("seeked");
    }
    async getDuration() { return 100 }
    async setVolume() {}
} };
</script>)";

} // namespace

class HostedVideoPlayerTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1"); }

    void doesWhatItIsTold_data() {
        QTest::addColumn<QByteArray>("page");
        QTest::addColumn<QByteArray>("service");
        QTest::newRow("YouTube") << HostedVideoPlayer::YOUTUBE.page() << kYouTube;
        QTest::newRow("Vimeo") << HostedVideoPlayer::VIMEO.page() << kVimeo;
    }
    void doesWhatItIsTold() {
        const std::unique_ptr<HostedVideoPlayer> player = make("abcdefghijk", 10);
        QSignalSpy ready(player.get(), &HostedVideoPlayer::ready);
        // The player isn't ready yet, so it does all this later. The pause comes last.
        player->pause();
        player->seek(20);
        player->play();
        QTRY_COMPARE(ready.size(), 1);
        QCOMPARE(player->findChild<QWidget *>()->size(), player->size());
        QTRY_COMPARE(player->playerState(), "paused");
        QTRY_VERIFY(std::abs(player->currentTime() - 20) < 0.5);
        QTRY_COMPARE(player->duration(), 100.);

        player->play();
        QTRY_VERIFY(player->currentTime() > 20.8);
        player->seek(50);
        QTRY_VERIFY(player->currentTime() > 50.5);
        QCOMPARE(player->playerState(), "playing");
        player->pause();
        QTRY_COMPARE(player->playerState(), "paused");
        const double place = player->currentTime();
        player->seek(5);
        QTRY_VERIFY(player->currentTime() < 6);
        QVERIFY(place > 50);
    }

    void opensAClipThatHasEnded() {
        const std::unique_ptr<HostedVideoPlayer> player =
            make("abcdefghijk", 300, HostedVideoPlayer::VIMEO.page(), kVimeo);
        QSignalSpy ready(player.get(), &HostedVideoPlayer::ready);
        QTRY_COMPARE(ready.size(), 1);
        QCOMPARE(player->currentTime(), 100.);
    }

    void neverPlaysUnasked() {
        const std::unique_ptr<HostedVideoPlayer> player =
            make("abcdefghijk", 0, HostedVideoPlayer::YOUTUBE.page(), kYouTube);
        QSignalSpy ready(player.get(), &HostedVideoPlayer::ready);
        QTRY_COMPARE(ready.size(), 1);
        player->seek(30); // in the service's player, this starts a clip
        QTRY_COMPARE(player->playerState(), "paused");
    }

    void tellsOfFaults_data() {
        QTest::addColumn<QByteArray>("page");
        QTest::addColumn<QByteArray>("service");
        QTest::addColumn<int>("code");
        QTest::newRow("YouTube") << HostedVideoPlayer::YOUTUBE.page() << kYouTube << 150;
        QTest::newRow("Vimeo") << HostedVideoPlayer::VIMEO.page() << kVimeo << 0;
    }
    void tellsOfFaults() {
        const std::unique_ptr<HostedVideoPlayer> player = make("another", 0);
        QSignalSpy errors(player.get(), &HostedVideoPlayer::playerError);
        QTRY_COMPARE(errors.size(), 1);
        QTEST(errors[0][0].toInt(), "code");
    }

    void tellsThatTheServiceIsOutOfReach_data() {
        QTest::addColumn<QByteArray>("page");
        QTest::newRow("YouTube") << HostedVideoPlayer::YOUTUBE.page();
        QTest::newRow("Vimeo") << HostedVideoPlayer::VIMEO.page();
    }
    void tellsThatTheServiceIsOutOfReach() {
        QFETCH(QByteArray, page);
        const qsizetype from = page.indexOf("https:"), to = page.indexOf('"', from);
        HostedVideoPlayer player(page.replace(from, to - from, "https://127.0.0.1:1/"), "localhost",
                                 "abcdefghijk", 0);
        QSignalSpy unreachable(&player, &HostedVideoPlayer::unreachable);
        QSignalSpy errors(&player, &HostedVideoPlayer::playerError);
        QTRY_COMPARE(unreachable.size(), 1);
        QTest::qWait(100);
        QCOMPARE(errors.size(), 0);
    }

private:
    // The player's page contains the given script in the place of the service's own.
    static std::unique_ptr<HostedVideoPlayer> make(const QString &clip, double start, QByteArray page = {},
                                                   QByteArray service = {}) {
        if (page.isEmpty()) {
            page = *static_cast<QByteArray *>(QTest::qData("page", qMetaTypeId<QByteArray>()));
            service = *static_cast<QByteArray *>(QTest::qData("service", qMetaTypeId<QByteArray>()));
        }
        const qsizetype from = page.indexOf("<script src="), to = page.indexOf("</script>", from) + 9;
        auto player = std::make_unique<HostedVideoPlayer>(page.replace(from, to - from, service), "localhost",
                                                          clip, start);
        if (!player->isThere())
            qFatal("no web engine");
        player->resize(400, 300);
        player->show();
        return player;
    }
};

PALVANT_SUITE(HostedVideoPlayerTest)
#include "HostedVideoPlayerTest.moc"
