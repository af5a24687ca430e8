#include "Replay.h"
#include "app/Application.h"
#include "core/session/SoundManager.h"
#include "lib/popups/AlertEX.h"
#include "modules/record/RecordFacade.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "modules/share/model/WhiteBoardShareArea.h"
#include "platform/media/MasterVolume.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/ScrubBar.h"
#include "support/Film.h"
#include "support/Suite.h"
#include "support/Tape.h"

#include <QFileDialog>

using namespace palvant;
using room::Area;
using room::Poll;
using room::Room;
using test::Program;
using test::Tape;

namespace {

// What a replay of a file shows: people, what they said, polls, drawings, and who broadcasts what.
struct Replay : test::Replay {
    using test::Replay::Replay;

    QString shown() const {
        QStringList all;
        for (const auto &user : program.modules.usersList.model()->users)
            all << user->name();
        for (const auto &chat : program.modules.chat.model()->chats) {
            for (const auto &message : chat->messages)
                all << '"' + message->message + '"';
        }
        for (const auto &poll : program.modules.polls.model()->pollsList)
            all << poll->name + (poll->started ? "!" : "?");
        for (const auto &window : program.modules.share.model()->shareWindowsList) {
            for (const auto &area : window->shareAreasList) {
                int shapes = 0;
                if (const auto board = std::dynamic_pointer_cast<share::WhiteBoardShareArea>(area)) {
                    for (const auto &block : board->whiteBoardBlocks) {
                        for (const auto &layer : block->layersList)
                            shapes += int(layer->shapesList.size());
                    }
                }
                all << QString("%1:%2").arg(area->id()).arg(shapes);
            }
        }
        all.removeOne("Guest 1"); // the client that has recorded the room
        return all.join(' ');
    }
    // For each broadcast: the time of its film minus the time of the recording, in milliseconds.
    QMap<QString, double> films() const {
        QMap<QString, double> places;
        for (const auto &slot : program.modules.conference.model()->translationWindowsList) {
            const auto stream = slot->netStream();
            if (stream && stream->film() && stream->film()->duration() > 0)
                places[slot->userId] = stream->time() * 1000 - PVAPI::recordGetOfflineTime();
        }
        return places;
    }
};

} // namespace

class ReplayTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QVERIFY(!test::makeFilm(m_folder.filePath("film.flv"),
                                "-f lavfi -i testsrc=s=160x120:r=15 -f lavfi -i sine -t 70 -g 15 -c:v flv1 "
                                "-c:a pcm_s16le -ar 22050")
                     .isEmpty());
        film = test::contentOf(m_folder.filePath("film.flv"));
    }

    // At the same time of the recording, the replay shows the same, however it got there.
    void theWayMakesNoDifference() {
        Room room;
        room.usersList.add({.id = "1", .name = "Ann"});
        room.usersList.add({.id = "8", .name = "Bob"});
        room.share.add({.type = Area::WHITEBOARD, .id = "b", .blocks = {room::Block::page(0, "l")}});
        Tape tape(room);
        tape.at(1000);
        room.chat.say("1", "Hello");
        room.conference.broadcast("1", true, true);
        tape.at(1500);
        tape.call("record", "createStream", {"stream$1", "film.flv"});
        tape.call("record", "playStream", {"stream$1", 0});
        tape.at(5000);
        room.polls.add({.id = "p", .name = "Lunch"});
        tape.at(8000);
        room.share.draw("l", room::Shape::drawn("pen", "s1", {1, 1}, {{0, 0}, {9, 9}}));
        room.conference.broadcast("8", true, true);
        tape.call("record", "createStream", {"stream$8", "film.flv"});
        tape.call("record", "playStream", {"stream$8", 3000});
        // For a minute, nothing happens.
        tape.at(70'000);
        room.chat.say("8", "Bye");
        room.usersList.remove("1");
        tape.at(70'500);
        tape.recording.duration = 72'000;
        const QString file = tape.write({{"film.flv", film}});

        const QList<double> times{500, 1600, 6000, 40'000, 71'000};
        const QStringList shown{"Ann Bob b:0", "Ann Bob \"Hello\" b:0", "Ann Bob \"Hello\" Lunch? b:0",
                                "Ann Bob \"Hello\" Lunch? b:1", "Bob \"Hello\" \"Bye\" Lunch? b:1"};
        Replay replay(file);
        const auto compare = [&](int i) {
            QCOMPARE(replay.shown(), shown[i]);
            const QMap<QString, double> expected = i == 0 ? QMap<QString, double>()
                                                   : i < 3
                                                       ? QMap<QString, double>{{"1", -1500}}
                                                       : QMap<QString, double>{{"1", -1500}, {"8", -5000}};
            QTRY_COMPARE(replay.films().keys(), expected.keys());
            for (const auto &[user, place] : expected.asKeyValueRange())
                QVERIFY2(std::abs(replay.films()[user] - place) < 80,
                         qPrintable(QString::number(replay.films()[user])));
        };
        for (int i = 0; i < 4; ++i) { // forward
            replay.seek(times[i]);
            compare(i);
        }
        for (int i = 3; i >= 0; --i) { // and back
            replay.seek(times[i]);
            compare(i);
        }
        PVAPI::playRecordPlayback(); // and by itself
        for (int i = 1; i < 3; ++i) {
            QTRY_VERIFY(replay.model.currentRecordTime >= times[i]);
            compare(i);
        }
        replay.seek(times[4]);
        QCOMPARE(replay.shown(), shown[4]);
        QVERIFY(replay.model.isPlaying);
        QVERIFY(replay.program.computer.awake);
        QTRY_VERIFY(!replay.model.isPlaying);
        QCOMPARE(replay.model.currentRecordTime(), 72'000);
        QVERIFY(!replay.program.computer.awake);
    }

    // Nothing of the first recording is left in the second one, also if the first one was playing or on its
    // way to another time.
    void anotherRecordingTakesItsPlace() {
        const auto record = [this](const QString &caption, const QString &said) {
            Room room;
            room.usersList.add({.id = "7", .name = caption});
            room.conference.broadcast("7", true, true);
            Tape tape(room);
            tape.call("record", "createStream", {"stream$7", "film.flv"});
            tape.call("record", "playStream", {"stream$7", 0});
            tape.at(1000);
            room.chat.say("7", said);
            tape.at(2000);
            tape.recording.caption = caption;
            const QString file = m_folder.filePath(caption);
            QFile::rename(tape.write({{"film.flv", film}}), file);
            return file;
        };
        const QString first = record("First", "Hello"), second = record("Second", "Bye");
        Replay replay(first);
        const double volume = SoundManager::instance().volume;
        PVAPI::playRecordPlayback();
        for (const double seek : {-1., 40'000., 20'000.}) {
            if (seek >= 0)
                PVAPI::playSinceTime(seek); // the next recording opens before the seek has ended
            const bool isSecond = replay.program.window().windowTitle() == "Second";
            replay.program.shell->invoke({isSecond ? first : second});
            QTRY_VERIFY(replay.model.controlEnabled);
            QCOMPARE(replay.program.window().windowTitle(), isSecond ? "First" : "Second");
            QCOMPARE(replay.shown(), isSecond ? "First" : "Second");
            QVERIFY(!replay.model.isPlaying);
            QCOMPARE(replay.model.currentRecordTime(), 0);
            QVERIFY(replay.films().isEmpty());
            QVERIFY(replay.program.user.press("Play"));
            QTRY_COMPARE(replay.shown(), isSecond ? "First \"Hello\"" : "Second \"Bye\"");
            QCOMPARE(media::MasterVolume::instance().volume(), volume);
            QTRY_COMPARE(replay.films().size(), 1);
        }
    }

    // If the participant presses play or pause during a seek, the replay does so after the seek.
    void itHearsTheButtonsOnTheWay() {
        Room room;
        Tape tape(room);
        tape.at(1000);
        Replay replay(tape.write());
        replay.seek(30'000);
        for (const double time : {40'000., 10'000.}) {
            PVAPI::playSinceTime(time);
            PVAPI::playRecordPlayback();
            QCOMPARE(replay.model.currentRecordTime(), time);
            QTRY_VERIFY(replay.model.isPlaying);
            PVAPI::playSinceTime(time + 5000);
            PVAPI::pauseRecordPlayback();
            QCOMPARE(replay.model.currentRecordTime(), time + 5000);
            QTRY_VERIFY(!replay.program.modules.recordPlayback.controller()->isSought());
            QVERIFY(!replay.model.isPlaying);
        }
        // After a jump to the end, the replay is paused there, unless another seek replaces the jump.
        PVAPI::playRecordPlayback();
        PVAPI::fastRecordPlayback();
        replay.seek(20'000);
        QVERIFY(replay.model.isPlaying);
        PVAPI::fastRecordPlayback();
        QTRY_VERIFY(!replay.program.modules.recordPlayback.controller()->isSought());
        QVERIFY(!replay.model.isPlaying);
        QCOMPARE(replay.model.currentRecordTime(), 59'000);
    }

    void aRecordingWithoutItsBeginningIsToldOf() {
        Room room;
        Tape tape(room);
        tape.recording.answers.remove("getPolls");
        Program program(tape.write(), PlayerType::OFFLINE_REPLAY);
        QTRY_VERIFY(program.user.sees(text("replayPlayback", "fileError")));
    }

    void aFileManagerOpensIt() {
        const auto options = Application::Options::read({"palvant", "file:///tmp/Our%20meeting.zpvor"});
        QCOMPARE(options.client, PlayerType::OFFLINE_REPLAY);
        QCOMPARE(options.links, QStringList("/tmp/Our meeting.zpvor"));
    }

    void anotherRecordingOpensWhileOneIsChosen() {
        Room room;
        Tape tape(room);
        const QString file = tape.write();
        Program program({}, PlayerType::OFFLINE_REPLAY);
        QVERIFY(program.user.press("Choose a recording"));
        QTRY_VERIFY(program.window().findChild<QFileDialog *>());
        program.shell->invoke({file});
        QVERIFY(program.waitForRoom());
        QVERIFY(PopUpLayer::of()->popUps().isEmpty());
    }

    // The space bar starts the replay, whatever had the focus before.
    void itBeginsWithTheFirstKey() {
        Room room;
        Tape tape(room);
        Program program(tape.write(), PlayerType::OFFLINE_REPLAY);
        QTRY_VERIFY(program.window().findChild<QAbstractButton *>()); // a button of the start screen
        program.window().findChild<QAbstractButton *>()->setFocus();
        QVERIFY(program.waitForRoom());
        QTRY_VERIFY(program.modules.recordPlayback.model()->controlEnabled);
        test::type(&program.window(), Qt::Key_Space);
        QTRY_VERIFY(PVAPI::recordGetOfflinePlaying());
    }

    void theBarSteersAFile() {
        Room room;
        room.usersList.add({.id = "7", .name = "Ann"});
        Tape tape(room);
        tape.at(1000);
        room.chat.say("7", "Hello");
        tape.at(2000);
        tape.recording.duration = 3'723'000;
        Replay replay(tape.write());
        test::User &user = replay.program.user;
        auto *bar = replay.program.window().findChild<ScrubBar *>();
        QVERIFY(user.sees("0:00:00 / 1:02:03"));
        QVERIFY(user.press("Play"));
        QTRY_VERIFY(user.sees("0:00:01 / 1:02:03"));
        QTRY_COMPARE(replay.shown(), "Ann \"Hello\"");
        QVERIFY(user.press("Pause"));
        QVERIFY(!replay.model.isPlaying);

        // The keyboard seeks, too, and the tip shows the time under the mouse.
        bar->setFocus();
        test::type(bar, Qt::Key_Home);
        QTRY_COMPARE(replay.shown(), "Ann");
        QVERIFY(!replay.model.isPlaying);
        test::type(bar, Qt::Key_PageUp);
        QTRY_COMPARE(replay.model.currentRecordTime(), 30'000);
        const QPoint middle = bar->rect().center();
        QMouseEvent move(QEvent::MouseMove, middle, bar->mapToGlobal(middle), Qt::NoButton, {}, {});
        QApplication::sendEvent(bar, &move);
        QVERIFY(!user.texts().filter(QRegularExpression("^0:3[01]:")).isEmpty());

        QVERIFY(user.press("About this recording"));
        QTRY_VERIFY(user.sees(tape.recording.caption));
    }

    // Controls that have no effect in a recording are missing, and recorded calls ask the viewer for nothing.
    void whoeverSeesItTakesNoPart() {
        Room room;
        room.usersList.add({.id = "7", .name = "Ann"});
        room.controlPanel.add({.name = "pollWindow", .uid = "w5"});
        room.polls.add(
            {.id = "p", .name = "Lunch", .open = true, .variants = {{"1", "Soup"}}, .started = true});
        Tape tape(room);
        tape.at(1000);
        tape.call("usersList", "confirmReadyStatus", {});
        tape.call("conference", "forceCameraStart", {"7"});
        tape.call("conference", "userRejectedCamera", {"7", true});
        room.chat.say("7", "Hello");
        tape.at(2000);
        Replay replay(tape.write());
        const test::User &user = replay.program.user;
        Cookies::i().setCookies(Const::ROOM_COOKIES, "resourcesPanelOpened", true);
        replay.seek(2000);
        QTRY_COMPARE(replay.shown(), "Ann \"Hello\" Lunch!");
        QVERIFY(user.sees("Soup"));
        QVERIFY(replay.program.window().findChildren<AlertEX *>().isEmpty());
        for (const char *name : {"Send", "To everyone", "Answer"})
            QVERIFY2(!user.find(name), name);
        QVERIFY(!user.sees("Files and links"));
    }

private:
    QTemporaryDir m_folder;
    QByteArray film;
};

PALVANT_SUITE(ReplayTest)

#include "ReplayTest.moc"
