#include "Replay.h"
#include "desktop/share/ShareView.h"
#include "modules/record/RecordFacade.h"
#include "modules/recordplayback/RecorderOutput.h"
#include "modules/share/views/LocalFilesVideoPlayer.h"
#include "modules/share/views/StreamVideoPlayer.h"
#include "modules/share/views/UniversalVideoView.h"
#include "platform/widgets/ScrubBar.h"
#include "support/Clip.h"
#include "support/Documents.h"
#include "support/Film.h"
#include "support/Suite.h"
#include "support/Tape.h"

#include <unistd.h>

using namespace palvant;
using room::Area;
using room::Room;
using test::Replay;
using test::Tape;

namespace {

const QString clipLink = "https://www.youtube.com/watch?v=abcdefghijk";
const QString clipCopy = "abcdefghijk.mp4";

// Catches what the program writes to its standard output while this object exists.
class StandardOutput {
public:
    StandardOutput() {
        std::fflush(stdout);
        if (m_file.open())
            dup2(m_file.handle(), STDOUT_FILENO);
    }
    ~StandardOutput() {
        std::fflush(stdout);
        dup2(m_own, STDOUT_FILENO);
        close(m_own);
    }
    QStringList lines() {
        m_file.seek(0);
        return QString::fromUtf8(m_file.readAll()).split('\n', Qt::SkipEmptyParts);
    }

private:
    const int m_own = dup(STDOUT_FILENO);
    QTemporaryFile m_file;
};

// The time of the film or clip in the share window, in seconds. -1 if there is none.
double placeOf(const QWidget &window) {
    const QWidget *view = window.findChild<share::UniversalVideoView *>();
    if (!view)
        view = window.findChild<share::StreamVideoPlayer *>();
    if (!view)
        return -1;
    return view->findChild<media::VideoDisplay *>() ? test::timeSeen(*view) : test::Clip::of(*view).time();
}

} // namespace

// Shared content in the replay of a recording from a file.
class ReplayedShareTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        test::Clip::use();
        QVERIFY(!test::makeFilm(m_folder.filePath("film.flv"), test::fadingFilm(20)).isEmpty());
        film = test::contentOf(m_folder.filePath("film.flv"));
    }

    // Documents and pictures come from the files beside the recording, after each way to the same time.
    void contentIsThereAgain() {
        Room room;
        room.usersList.add({.id = "7", .name = "Ann", .desktop = "on"});
        const auto fileOf = [](const QColor &color) { return test::pictureFile({400, 300}, color); };
        const QMap<QString, QByteArray> files{
            {"files/pages", test::pack({fileOf(Qt::red), fileOf(Qt::green)})}, {"picture", fileOf(Qt::blue)}};
        room.resources.add({.id = "pages",
                            .convertStatus = "converted",
                            .type = "presentationImagesRaw",
                            .convertedFileName = "files/pages"});
        room.resources.add(
            {.id = "picture", .convertStatus = "converted", .type = "image", .convertedFileName = "picture"});
        room.resources.add({.id = "lost",
                            .convertStatus = "converted",
                            .type = "image",
                            .convertedFileName = "../room.zpvor"});
        Tape tape(room);
        tape.at(1000);
        room.share.add({.type = Area::DOCUMENT, .id = "pages", .resource = "pages"});
        tape.at(2000);
        room.share.turnTo("pages", 1);
        tape.at(3000);
        room.share.add({.type = Area::BANNER, .id = "banner", .resource = "picture"});
        tape.at(4000);
        room.share.add({.type = Area::DESKTOP, .id = "desktop", .userId = "7"});
        room.share.showDesktop("7", {400, 300}, fileOf(Qt::yellow));
        tape.at(5000);
        room.share.changeDesktop("7", {{{100, 100}, test::pictureFile({200, 100}, Qt::cyan)}});
        tape.at(6000);
        room.share.open();
        tape.at(7000);
        room.share.add({.type = Area::DOCUMENT, .id = "picture", .resource = "picture"});
        tape.at(8000);
        room.share.add({.type = Area::DOCUMENT, .id = "lost", .resource = "lost"});
        tape.at(9000);
        room.share.remove("lost");
        room.share.remove("picture");

        Replay replay(tape.write(files));
        // The colour in the middle of each share window.
        const auto shown = [&] {
            QStringList colors;
            for (auto *view : replay.program.window().findChildren<desktop::ShareView *>())
                colors += view->grab().toImage().pixelColor(view->rect().center()).name();
            return colors.join(' ');
        };
        const QString nothing = shown();
        const QStringList expected{nothing, "#ff0000", "#00ff00", "#0000ff", "#ffff00", "#00ffff"};
        for (const int second : {0, 1, 2, 3, 4, 5, 4, 3, 2, 1, 0, 5, 2}) {
            replay.seek(second * 1000 + 500);
            QTRY_COMPARE(shown(), expected[second]);
        }
        replay.seek(6500);
        QTRY_VERIFY(shown().startsWith("#00ffff #"));
        replay.seek(7500);
        QTRY_VERIFY(shown().startsWith("#0000ff #"));
        replay.seek(8500);
        QTRY_VERIFY(shown().startsWith(nothing));
        replay.seek(9500);
        QTRY_VERIFY(shown().startsWith("#00ffff #"));
        replay.seek(1500);
        QTRY_COMPARE(shown(), "#ff0000");
    }

    void videosFollowTheRecording_data() {
        QTest::addColumn<QString>("area");
        QTest::addColumn<QString>("copy");
        QTest::newRow("an uploaded film") << Area::VIDEO << "film.flv";
        QTest::newRow("a linked film") << Area::LINKED_VIDEO << "film.flv";
        QTest::newRow("a linked clip, of which there is a copy") << Area::LINKED_VIDEO << clipCopy;
        QTest::newRow("a linked clip, from its service") << Area::LINKED_VIDEO << "";
    }
    void videosFollowTheRecording() {
        QFETCH(QString, area);
        QFETCH(QString, copy);
        Room room;
        const bool isLinked = area == Area::LINKED_VIDEO;
        room.resources.add({.id = "r",
                            .convertStatus = "converted",
                            .path = copy == "film.flv" ? "http://127.0.0.1:1/film.flv" : clipLink,
                            .type = isLinked ? "url" : "video",
                            .convertedFileName = copy});
        Tape tape(room);
        tape.at(1000);
        Area video{.type = area, .id = "v", .resource = "r", .duration = 20};
        room.share.add(video);
        if (!isLinked)
            tape.call("record", "createStream", {"videov", copy});
        const auto say = [&](double time, const QString &command, int place) {
            tape.at(time);
            const bool isPlaced = command == "seek" || (command == "pause" && !isLinked);
            tape.call("share", command + (isLinked ? "ExternalVideo" : "Video"),
                      isPlaced ? QVariantList{"v", place} : QVariantList{"v"});
            if (!isLinked && command != "finish")
                tape.call("record", command + "Stream",
                          command == "pause" ? QVariantList{"videov"} : QVariantList{"videov", place});
        };
        say(2000, "play", 0);
        say(6000, "pause", 4000);
        if (isLinked) // two participants press the button
            say(6500, "pause", 4000);
        say(8000, "seek", 12'000);
        say(10'000, "play", 12'000);
        if (isLinked)
            say(11'000, "play", 13'000);
        say(14'000, "seek", 3000);
        if (isLinked) { // the server sends the area again, with the state of the clip
            tape.at(50'000);
            video.isPlaying = true;
            video.position = 5000;
            room.share.add(video);
        } else {
            say(50'000, "finish", 0);
            tape.call("record", "closeStream", {"videov"});
        }

        tape.recording.duration = 160'000;
        Replay replay(tape.write({{copy, film}}));
        const QWidget &window = replay.program.window();
        const auto isAt = [&](double place) {
            const bool isThere = test::waitFor([&] { return std::abs(placeOf(window) - place) < 0.3; });
            if (!isThere)
                qWarning("It is at %g, not at %g", placeOf(window), place);
            return isThere;
        };
        const auto tells = [&](int seconds) {
            return replay.program.user.sees(QString("0:%1 / ").arg(seconds, 2, 10, QChar('0')));
        };
        const int end = copy.isEmpty() ? 34 : 20; // the service's clip is longer
        QMap<double, int> places{{1500, 0},    {4000, 2},   {7000, 4},    {9000, 12},
                                 {12'000, 14}, {20'000, 9}, {45'000, end}};
        if (isLinked)
            places[53'000] = 8;
        for (const auto &[time, place] : places.asKeyValueRange()) {
            replay.seek(time);
            QVERIFY(isAt(place));
            QTRY_VERIFY(tells(place));
        }
        if (!isLinked) {
            replay.seek(53'000);
            QTRY_VERIFY(tells(end));
        }
        for (const double time : {45'000, 20'000, 12'000, 9000, 7000, 1500, 4000}) {
            replay.seek(time);
            QVERIFY(isAt(places[time]));
            QTRY_VERIFY(tells(places[time]));
        }

        // Plays one second and a half from a time on, and returns whether the video is then in step with the
        // sound. On a busy computer, it may begin late, so it has more than one try.
        const auto playsInStep = [&](double time, double begin) {
            PVAPI::pauseRecordPlayback();
            replay.seek(time);
            PVAPI::playRecordPlayback();
            const bool hasPlayed = test::waitFor([&] { return PVAPI::recordGetOfflineTime() > time + 1500; });
            const auto isNear = [&](double place, double most) {
                return std::abs(place - (PVAPI::recordGetOfflineTime() - begin) / 1000) < most;
            };
            const auto *player = window.findChild<share::LocalFilesVideoPlayer *>();
            return hasPlayed && isNear(placeOf(window), 0.3) &&
                   (!player || isNear(player->currentTime(), 0.08));
        };
        QTRY_VERIFY(playsInStep(4000, 2000));

        // It pauses together with the replay.
        QTRY_VERIFY(playsInStep(20'000, 11'000));
        PVAPI::pauseRecordPlayback();
        const double stands = (PVAPI::recordGetOfflineTime() - 11'000) / 1000;
        QTest::qWait(500);
        QVERIFY(isAt(stands));
        if (isLinked) { // a clip that has ended doesn't begin again
            replay.seek(150'000);
            PVAPI::playRecordPlayback();
            QTRY_VERIFY(PVAPI::recordGetOfflineTime() > 151'500);
            QVERIFY(isAt(copy.isEmpty() ? test::Clip::LENGTH : end));
        }

        // It moves when somebody in the recording moves it.
        QTRY_VERIFY(playsInStep(13'500, 11'000));
    }

    // In a replay by the server, a clip follows the times that the server sends.
    void clipsFollowTheServersReplay() {
        test::Recording recording;
        {
            Room room;
            room.resources.add({.id = "r", .convertStatus = "converted", .path = clipLink, .type = "url"});
            room.share.add({.type = Area::LINKED_VIDEO, .id = "v", .resource = "r"});
            Tape tape(room);
            tape.at(5000);
            tape.call("share", "playExternalVideo", {"v"});
            tape.at(20'000);
            tape.call("share", "pauseExternalVideo", {"v"});
            recording = tape.recording;
        }
        Room room;
        room.record.offer(recording);
        test::Program program(room.link());
        QVERIFY(program.waitForRoom());
        const auto &replay = *program.modules.record.model();
        const auto isAt = [&](double place) {
            return test::waitFor([&] { return std::abs(placeOf(program.window()) - place) < 0.3; });
        };
        const auto seek = [&](double time) {
            PVAPI::recordRewind(time);
            QTRY_VERIFY(!replay.seeking);
        };
        seek(12'000);
        QVERIFY(isAt(7));
        seek(30'000);
        QVERIFY(isAt(15));
        seek(9000);
        QVERIFY(isAt(4));
        PVAPI::recordPlay();
        QTRY_VERIFY(replay.currentTime > 12'000);
        QVERIFY(isAt(replay.currentTime / 1000 - 5));
        PVAPI::recordPause();
        QTRY_VERIFY(!replay.isPlaying);
        QTRY_COMPARE(test::Clip::of(program.window()).state(), test::Clip::Paused);
        QVERIFY(isAt(replay.currentTime / 1000 - 5));
    }

    // The replay for a recorder begins without a press, and prints what plays for the program outside.
    void aRecorderHearsWhatPlays_data() {
        QTest::addColumn<QString>("copy");
        QTest::newRow("a clip from its service") << "";
        QTest::newRow("a copy of the clip") << clipCopy;
    }
    void aRecorderHearsWhatPlays() {
        QFETCH(QString, copy);
        Room room;
        room.usersList.add({.id = "7", .name = "Ann"});
        room.conference.broadcast("7", true, true);
        room.resources.add({.id = "r", .convertStatus = "converted", .path = clipLink, .type = "url"});
        room.share.add({.type = Area::LINKED_VIDEO, .id = "v", .resource = "r", .isPlaying = true});
        Tape tape(room);
        tape.call("record", "createStream", {"stream$7", "film.flv"});
        tape.call("record", "playStream", {"stream$7", 0});
        tape.at(2000);
        tape.call("record", "closeStream", {"stream$7"});
        tape.recording.duration = 3000;
        const QString file = tape.write({{"film.flv", film}, {copy, film}});
        StandardOutput output;
        const recordplayback::RecorderOutput recorder(nullptr);
        const Replay replay(file, PlayerType::SERVER_RECORD);
        QTRY_VERIFY(output.lines().contains("recorederEventRecordEnded "));
        const QString all = output.lines().join('\n');
        const QString path = QRegularExpression::escape(Storage::path("temp/film.flv"));
        QStringList expected{
            "recorederEventRecordSaveInfo \\*abcdefghijk \\*youtube",
            "recorederEventRecorderCommand _VideoData \\*stream\\$7 \\*Play \\*" + path + " \\*0\\.\\d+",
            "recorederEventRecorderCommand _VideoData \\*stream\\$7 \\*Stop \\*" + path + " \\*0"};
        if (copy.isEmpty())
            expected += "recorederEventRecorderCommand _YoutubeData \\*abcdefghijk \\*playing \\*0\\.\\d+";
        for (const QString &line : expected)
            QVERIFY2(all.contains(QRegularExpression("^" + line + "$", QRegularExpression::MultilineOption)),
                     qPrintable(all));
        QCOMPARE(all.contains("_YoutubeData"), copy.isEmpty());
    }

    // Nobody sees the message box, so the error is also printed for the recorder.
    void aRecorderHearsThatThereIsNothingToPlay() {
        Room room;
        Tape tape(room);
        StandardOutput output;
        const recordplayback::RecorderOutput recorder(nullptr);
        tape.recording.answers.remove("getPolls"); // without this answer, the room can't load
        const test::Program incomplete(tape.write(), PlayerType::SERVER_RECORD);
        QTRY_VERIFY(output.lines().contains("recordErrorEventFileError "));
        tape.recording.version = 4;
        incomplete.shell->invoke({tape.write()});
        QTRY_VERIFY(output.lines().contains("recordErrorEventVersionError 4"));
    }

private:
    QTemporaryDir m_folder;
    QByteArray film;
};

PALVANT_SUITE(ReplayedShareTest)

#include "ReplayedShareTest.moc"
