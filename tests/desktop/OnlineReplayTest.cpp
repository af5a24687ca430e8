#include "Program.h"
#include "modules/record/RecordFacade.h"
#include "modules/share/model/VideoShareArea.h"
#include "platform/media/MasterVolume.h"
#include "platform/widgets/ScrubBar.h"
#include "room/Performer.h"
#include "support/Suite.h"
#include "support/Tape.h"

using namespace palvant;
using room::Room;
using test::Program;

namespace {

test::Recording aMinute() {
    Room room;
    room.usersList.add({.id = "7", .name = "Ann"});
    room.resources.add({.id = "plan", .name = "Plan", .type = "image"});
    room.share.add({.type = room::Area::DOCUMENT, .id = "a", .resource = "plan"});
    test::Tape tape(room);
    tape.at(1000);
    room.chat.say("7", "Hello");
    tape.at(20'000);
    room.chat.say("7", "Bye");
    tape.call("record", "createStream", {"stream$7", "film.flv"});
    tape.at(21'000);
    return tape.recording;
}

// A participant watches the replay of a recording by the server.
struct Viewer {
    explicit Viewer(const test::Recording &recording) {
        room.record.offer(recording);
        program.emplace(room.link());
        QVERIFY(program->waitForRoom());
        QTRY_COMPARE(model().duration(), recording.duration);
    }

    record::RecordModel &model() { return *program->modules.record.model(); }
    int said() { return int(program->modules.chat.model()->chats.first()->messages.size()); }
    // The names of the participants and the messages in the chat.
    QString shown() {
        QStringList all;
        for (const auto &user : program->modules.usersList.model()->users)
            all += user->name();
        for (const auto &message : program->modules.chat.model()->chats.first()->messages)
            all += '"' + message->message + '"';
        return all.join(' ');
    }
    ScrubBar *bar() { return program->window().findChild<ScrubBar *>(); }
    double heard() const { return media::MasterVolume::instance().volume(); }
    // The commands that the server got since the last call of this function. Those of the module "record"
    // have their arguments with them.
    QString asked() {
        QStringList all;
        for (const room::Command &command : room.journal()) {
            QStringList arguments;
            for (const QVariant &argument : command.arguments)
                arguments += argument.toString();
            all += command.name.startsWith("record.") ? command.name.mid(7) + '(' + arguments.join(' ') + ')'
                                                      : command.name;
        }
        room.forget();
        return all.join(' ');
    }

    Room room;
    room::Performer ann{room, "7", QImage(20, 20, QImage::Format_RGB32), false};
    std::optional<Program> program;
};

// The requests of the modules for their first data, in the order in which they load.
const QString FIRST_DATA = "controlPanel.getViewSettings usersList.getUsersList permissions.getRoles "
                           "chat.getPublicChats chat.getChatsSettings conference.getTranslationWindows "
                           "getDuration() %1share.getSharedWindows resources.getResourcesList polls.getPolls "
                           "polls.getAnswers";

} // namespace

class OnlineReplayTest : public QObject {
    Q_OBJECT

private slots:
    void theServerIsAskedInThisOrder() {
        const test::Recording recording = aMinute();
        Viewer viewer(recording);
        Program &program = *viewer.program;
        record::RecordModel &model = viewer.model();
        QVERIFY(PlayerType::isOnlineReplay());
        QCOMPARE(viewer.room.clients().front()->signIn(), QVariantList({"7", "s"}));
        QCOMPARE(model.recordInfo()->scopeCaption(), recording.caption);
        QCOMPARE(program.window().windowTitle(), recording.caption);
        QCOMPARE(viewer.asked(), FIRST_DATA.arg("getViewingRecordInfo() "));
        QVERIFY(program.user.press("Play"));
        QTRY_COMPARE(viewer.said(), 1);
        QVERIFY(model.isPlaying);
        QCOMPARE(viewer.asked(), "startRecord()");

        // Forward, to a time after the beginning of a stream.
        PVAPI::recordRewind(30'000);
        QVERIFY(model.seeking);
        QVERIFY(!program.user.find("Pause")->isEnabled()); // the bar is disabled during a seek
        QCOMPARE(viewer.heard(), 0);
        QTRY_VERIFY(!model.seeking);
        QTRY_VERIFY(model.isPlaying);
        QCOMPARE(viewer.said(), 2);
        QCOMPARE(viewer.heard(), 1);
        QCOMPARE(viewer.asked(),
                 "pauseRecord() seekRecord(30000 false) confirmStreamPrepared(stream$7) startRecord()");
        QVERIFY(model.currentTime >= 30'000 && model.currentTime < 32'000);

        // Back: the modules load again. If the participant chooses another time meanwhile, that one counts.
        PVAPI::recordRewind(15'000);
        PVAPI::recordRewind(10'000);
        QTRY_VERIFY(!model.seeking);
        QTRY_VERIFY(model.isPlaying);
        QCOMPARE(viewer.said(), 1);
        QCOMPARE(program.podArea()->inDepth().last()->windowTitle(), "Plan"); // from the resources
        QCOMPARE(viewer.asked(),
                 "pauseRecord() " + FIRST_DATA.arg("") + " seekRecord(10000 true) startRecord()");

        // To the end, where the button to play has no effect.
        PVAPI::recordRewind(59'900);
        QTRY_VERIFY(!model.seeking);
        QTRY_VERIFY(!model.isPlaying && !model.record);
        QCOMPARE(model.currentTime(), 60'000);
        viewer.room.forget();
        QVERIFY(program.user.press("Play"));
        QCOMPARE(viewer.asked(), "");
        QCOMPARE(viewer.room.complaints(), QStringList());
    }

    // The second seek begins before the server has answered the request to play on after the first one.
    void itPlaysOnAfterTwoQuickSeeks_data() {
        QTest::addColumn<double>("place");
        QTest::newRow("forward") << 40'000.;
        QTest::newRow("back") << 10'000.;
    }
    void itPlaysOnAfterTwoQuickSeeks() {
        QFETCH(double, place);
        Viewer viewer(aMinute());
        record::RecordModel &model = viewer.model();
        QVERIFY(viewer.program->user.press("Play"));
        QTRY_VERIFY(model.isPlaying);
        int ended = 0;
        const QObject context;
        connect(&model, &Record::fieldChanged, &context, [&](const QString &field) {
            if (field == model.seeking.name() && !model.seeking && ++ended == 1)
                QTimer::singleShot(0, &context, [place] { PVAPI::recordRewind(place); });
        });
        PVAPI::recordRewind(30'000);
        QTRY_COMPARE(ended, 2);
        QTRY_VERIFY(model.isPlaying);
        QVERIFY(model.currentTime >= place && model.currentTime < place + 5000);
        const QString asked = viewer.asked();
        QVERIFY2(asked.endsWith(" startRecord()"), qPrintable(asked));
    }

    // However a seek ends, the sound is on and the bar is enabled afterwards.
    void aSeekThatFails_data() {
        QTest::addColumn<QString>("fault");
        for (const char *fault : {"refused", "failed", "the line", "another room"})
            QTest::newRow(fault) << fault;
    }
    void aSeekThatFails() {
        QFETCH(QString, fault);
        Viewer viewer(aMinute());
        Program &program = *viewer.program;
        record::RecordModel &model = viewer.model();
        QVERIFY(program.user.press("Play"));
        QTRY_VERIFY(model.isPlaying);
        if (fault == "refused")
            viewer.room.answer("record.seekRecord", QVariant());
        else if (fault == "failed")
            viewer.room.fail("record.seekRecord");
        else
            viewer.room.hold("record.seekRecord");
        PVAPI::recordRewind(40'000);
        QVERIFY(viewer.room.waitFor("record.seekRecord"));
        Room live;
        if (fault == "the line") {
            viewer.room.hangUp();
            QTRY_VERIFY(program.user.sees("Connect again"));
            QVERIFY(!model.isPlaying && !model.seeking);
            viewer.room.release("record.seekRecord");
            QVERIFY(program.user.press("Connect again"));
            QTRY_COMPARE(viewer.room.clients().size(), std::size_t(1));
            QVERIFY(program.waitForRoom());
            QTRY_COMPARE(model.duration(), 60'000);
            QCOMPARE(model.currentTime(), 0);
            QVERIFY(program.user.press("Play"));
        } else if (fault == "another room") {
            program.shell->invoke({live.link()});
            QVERIFY(live.waitForClient());
            QVERIFY(program.waitForRoom());
            QVERIFY(PlayerType::isWeb());
            QVERIFY(!viewer.bar());
            QCOMPARE(viewer.heard(), 1);
            return;
        }
        QTRY_VERIFY(!model.seeking && model.isPlaying);
        QVERIFY(viewer.bar()->isEnabled());
        QCOMPARE(viewer.heard(), 1);
    }

    void theBarByKeyboard() {
        Viewer viewer(aMinute());
        QWidget &window = viewer.program->window();
        test::type(&window, Qt::Key_Space);
        QTRY_VERIFY(viewer.model().isPlaying);
        test::type(&window, Qt::Key_Space);
        QTRY_VERIFY(!viewer.model().isPlaying);
        PVAPI::recordRewind(0);
        QTRY_VERIFY(!viewer.model().seeking);
        viewer.bar()->setFocus();
        for (const double place : {5000, 10'000, 15'000}) { // the focus stays
            test::type(&window, Qt::Key_Right);
            QTRY_COMPARE(viewer.model().currentTime(), place);
            QTRY_VERIFY(!viewer.model().seeking);
        }
        test::type(&window, Qt::Key_Left);
        QTRY_VERIFY(!viewer.model().seeking);
        QTRY_COMPARE(viewer.model().currentTime(), 10'000);
        QVERIFY(viewer.bar()->hasFocus());
    }

    void aVideoIsToldItsPlace() {
        Room room;
        for (const char *id : {"7", "my video"})
            room.share.add({.type = room::Area::VIDEO, .id = id});
        room.share.add({.type = room::Area::LINKED_VIDEO, .id = "clip"});
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        int offset = 0;
        for (const char *name : {"video7", "videomy video", "videoclip", "video8", "stream$7", "video"})
            room.call("record", "setStreamOffset", {name, offset += 1000});
        const share::ShareModel &model = *program.modules.share.model();
        QTRY_COMPARE(model.getShareAreaById<share::VideoShareArea>("my video")->offsetTime(), 2000);
        QCOMPARE(model.getShareAreaById<share::VideoShareArea>("7")->offsetTime(), 1000);
        QCOMPARE(room.complaints(), QStringList());
    }

    // In a live room, there is no control that could turn the sound on again.
    void aMutedReplayLeavesTheNextRoomItsSound() {
        Viewer viewer(aMinute());
        QVERIFY(viewer.program->user.press("Mute"));
        QCOMPARE(viewer.heard(), 0);
        Room live;
        viewer.program->shell->invoke({live.link()});
        QVERIFY(live.waitForClient());
        QCOMPARE(viewer.heard(), 1);
    }

    // A live room shows nothing of the recording before it, nor the other way round, even after half a seek.
    void liveRoomsAndRecordingsTakeTurns_data() {
        QTest::addColumn<double>("place");
        QTest::newRow("on its way forward") << 30'000.;
        QTest::newRow("on its way back") << 500.;
    }
    void liveRoomsAndRecordingsTakeTurns() {
        QFETCH(double, place);
        const test::Recording recording = aMinute();
        Room live, recorded;
        live.usersList.add({.id = "9", .name = "Eve"});
        live.chat.say("9", "Live");
        recorded.record.offer(recording);
        Viewer viewer(recording);
        Program &program = *viewer.program;
        const record::RecordModel &model = viewer.model();
        QVERIFY(program.user.press("Play"));
        QTRY_COMPARE(viewer.said(), 1);
        PVAPI::recordRewind(place);

        program.shell->invoke({live.link()});
        QVERIFY(program.waitForRoom());
        QVERIFY(PlayerType::isWeb());
        QCOMPARE(viewer.shown(), "Guest 1 Eve \"Live\"");
        QVERIFY(!program.user.find("Play"));
        QVERIFY(!model.seeking && !model.isPlaying && !model.recordInfo());
        QCOMPARE(viewer.heard(), 1);

        program.shell->invoke({recorded.link()});
        QVERIFY(program.user.press("OK")); // it asks before it leaves the live room
        QVERIFY(program.waitForRoom());
        QTRY_COMPARE(model.duration(), recording.duration);
        QCOMPARE(model.currentTime(), 0);
        QCOMPARE(viewer.shown(), "Ann Guest 1");
        QVERIFY(program.user.press("Play"));
        QTRY_COMPARE(viewer.shown(), "Ann Guest 1 \"Hello\"");
    }
};

PALVANT_SUITE(OnlineReplayTest)

#include "OnlineReplayTest.moc"
