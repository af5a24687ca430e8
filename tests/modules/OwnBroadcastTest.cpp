#include "ConferenceGuest.h"
#include "support/Phone.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using conference::OwnBroadcast;
using room::Room;
using test::ConferenceGuest;

namespace {

constexpr auto On = OwnBroadcast::On, Off = OwnBroadcast::Off, Keep = OwnBroadcast::Keep;

// In `wishes`, the first sign is for the microphone, the second for the camera: "+" turns the device on, "-"
// turns it off, and "." keeps it as it is.
void change(OwnBroadcast &broadcast, const QString &wishes) {
    const auto wish = [&](int device) {
        return wishes[device] == '+' ? On : wishes[device] == '-' ? Off : Keep;
    };
    broadcast.change(wish(1), wish(0));
}

} // namespace

class OwnBroadcastTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }

    void tellsTheServerInOrder_data() {
        QTest::addColumn<QString>("before");
        QTest::addColumn<QString>("wishes");
        QTest::addColumn<QString>("trace");
        QTest::addColumn<QString>("on");
        const auto row = [](const char *name, const char *before, const char *wishes, const char *trace,
                            const char *on) { QTest::newRow(name) << before << wishes << trace << on; };
        row("camera on", "--", ".+", "info ++, status -+, log", "-+");
        row("both on", "--", "++", "info ++, status ++, log", "++");
        row("microphone too", "-+", "+.", "status ++, log", "++");
        row("camera off", "++", ".-", "notice, info +-, status +-, log", "+-");
        row("all off", "++", "--", "status --", "--");
        row("the only one off", "+-", "-.", "status --", "--");
        row("once more", "++", "..", "notice, info ++, status ++, log", "++");
        row("once more nothing", "--", "..", "status --", "--");
        row("off what is off", "-+", "-.", "status -+, log", "-+");
    }
    void tellsTheServerInOrder() {
        QFETCH(QString, before);
        QFETCH(QString, wishes);
        Room room;
        ConferenceGuest guest(room);
        change(guest.broadcast, before);
        guest.settle();
        guest.trace();
        change(guest.broadcast, wishes);
        guest.settle();
        QTEST(guest.trace(), "trace");
        QTEST(guest.on(), "on");
        QTEST(guest.asked(), "on");
        QTEST(guest.seen(), "on");
        QCOMPARE(room.streams.published().size(), guest.on() == "--" ? 0 : 1);
        QCOMPARE(room.complaints(), QStringList());
    }

    void believesNoServerThatFails_data() {
        QTest::addColumn<QString>("before");
        QTest::addColumn<QString>("wishes");
        QTest::addColumn<QString>("command");
        QTest::addColumn<QString>("fault");
        QTest::addColumn<QString>("trace");
        const auto rows = [](const char *before, const char *wishes, const char *command,
                             const QMap<QString, QString> &traces) {
            for (const auto &[fault, trace] : traces.asKeyValueRange())
                QTest::addRow("%s then %s, %s %s", before, wishes, command, qPrintable(fault))
                    << before << wishes << command << fault << trace;
        };
        rows("++", ".-", "conference.setUserParameter",
             {{"refused", "notice, info +-, status +-, log"},
              {"failed", "notice, info +-, status +-, log"},
              {"lost", "notice, status --"}});
        rows("++", ".-", "record.setClientStreamInfo",
             {{"refused", "notice, info +-, status --"},
              {"failed", "notice, info +-, status --"},
              {"lost", "notice, info +-, status --"}});
        rows("--", ".+", "record.setClientStreamInfo",
             {{"refused", "info ++"}, {"failed", "info ++"}, {"lost", "info ++, status --"}});
        rows("++", ".-", "publish", {{"refused", "notice, info +-, status --"}});
        rows("--", ".+", "publish", {{"refused", "info ++"}});
    }
    void believesNoServerThatFails() {
        QFETCH(QString, before);
        QFETCH(QString, command);
        QFETCH(QString, fault);
        QFETCH(QString, wishes);
        QFETCH(QString, trace);
        Room room;
        ConferenceGuest guest(room);
        change(guest.broadcast, before);
        guest.settle();
        guest.trace();
        if (command == "publish")
            room.streams.isFull = true;
        else if (fault == "refused")
            room.answer(command, QVariant());
        else if (fault == "failed")
            room.fail(command);
        else
            room.hold(command);
        change(guest.broadcast, wishes);
        guest.settle();
        QCOMPARE(guest.trace(), trace);
        const QString on = trace.contains("log") ? "+-" : "--";
        QCOMPARE(guest.on(), on);
        QCOMPARE(guest.asked(), on);
        QCOMPARE(guest.seen(), on);
        QCOMPARE(room.streams.published().size(), on == "--" ? 0 : 1);

        // A late answer changes nothing, and the next request is carried out.
        room.release(command);
        guest.settle();
        QCOMPARE(guest.trace(), "");
        room.streams.isFull = false;
        room.answer(command, true);
        change(guest.broadcast, "+.");
        guest.settle();
        QCOMPARE(guest.on(), "+-");
        QCOMPARE(guest.seen(), "+-");
    }

    void requestsWaitInOneLine() {
        Room room;
        ConferenceGuest guest(room);
        room.hold("record.setClientStreamInfo");
        change(guest.broadcast, ".+");
        change(guest.broadcast, "+.");
        guest.hear();
        QCOMPARE(guest.trace(), "info ++");
        guest.clock.step(25'000); // the line stops for a while
        QCOMPARE(guest.asked(), "++");
        room.release("record.setClientStreamInfo");
        guest.settle();
        QCOMPARE(guest.trace(), "status -+, log, status ++, log");
    }

    void theMicrophoneLeavesAndJoinsTheStreamOfTheCamera() {
        Room room;
        ConferenceGuest guest(room);
        change(guest.broadcast, ".+");
        guest.settle();
        guest.trace();
        const auto stream = guest.model.ownNetStream();
        const media::Microphone &microphone = *TranslationSettingsManager::instance().microphone();
        for (const QString wishes : {"+.", "-.", "+."}) {
            change(guest.broadcast, wishes);
            guest.hear(); // nothing waits for the clock
            const QString on = wishes[0] + QString("+");
            QCOMPARE(guest.trace(), "status " + on + ", log");
            QCOMPARE(guest.seen(), on);
            QCOMPARE(guest.model.ownNetStream(), stream);
        }
        QTRY_VERIFY(microphone.activityLevel() > 0);
    }

    void aStartThatIsTakenBackInterruptsNobody() {
        Room room;
        ConferenceGuest guest(room);
        change(guest.broadcast, "+.");
        guest.settle();
        guest.trace();
        const auto stream = guest.model.ownNetStream();
        change(guest.broadcast, ".+");
        change(guest.broadcast, ".-");
        change(guest.broadcast, "+.");
        guest.settle();
        QCOMPARE(guest.trace(), "notice, status +-, log, status +-, log, status +-, log");
        QCOMPARE(guest.model.ownNetStream(), stream);

        // If the server has been told of the start already, it is told of the change.
        change(guest.broadcast, ".+");
        QVERIFY(room.waitFor("record.setClientStreamInfo"));
        guest.hear();
        change(guest.broadcast, ".-");
        guest.settle();
        QCOMPARE(guest.trace(), "notice, info ++, info +-, status +-, log, status +-, log");
    }

    void aStopOvertakesWhatWaits() {
        Room room;
        ConferenceGuest guest(room);
        room.hold("record.setClientStreamInfo");
        change(guest.broadcast, "+.");
        change(guest.broadcast, "-.");
        QCOMPARE(guest.asked(), "--");
        room.release("record.setClientStreamInfo");
        guest.settle();
        QCOMPARE(guest.trace(), "info +-, status --, status --");

        change(guest.broadcast, "++");
        guest.settle();
        const media::Microphone &microphone = *TranslationSettingsManager::instance().microphone();
        QTRY_VERIFY(microphone.activityLevel() > 0);
        room.hold("conference.setUserParameter");
        change(guest.broadcast, "-.");
        QCOMPARE(microphone.activityLevel(), 0);
        QCOMPARE(guest.asked(), "-+");
    }

    void theLastWishCounts_data() {
        QTest::addColumn<quint32>("seed");
        for (quint32 seed = 1; seed <= 20; ++seed)
            QTest::addRow("%d", seed) << seed;
    }
    void theLastWishCounts() {
        QFETCH(quint32, seed);
        QRandomGenerator chance(seed);
        Room room;
        ConferenceGuest guest(room);
        QString last = "--";
        for (int i = 0; i < 8; ++i) {
            QString wishes;
            for (int device = 0; device < 2; ++device) {
                wishes += QString("+-.").at(chance.bounded(3));
                if (wishes[device] != '.')
                    last[device] = wishes[device];
            }
            change(guest.broadcast, wishes);
            QCOMPARE(guest.asked(), last);
            if (chance.bounded(2))
                guest.hear();
            if (chance.bounded(4) == 0)
                guest.clock.step(1000);
        }
        guest.settle();
        QCOMPARE(guest.on(), last);
        QCOMPARE(guest.seen(), last);
        QCOMPARE(room.streams.published().size(), last == "--" ? 0 : 1);
        QCOMPARE(room.complaints(), QStringList());
    }

    void nothingFollowsIntoTheNextRoom() {
        Room room;
        ConferenceGuest guest(room);
        change(guest.broadcast, "+.");
        guest.settle();
        change(guest.broadcast, ".+");
        change(guest.broadcast, ".-");
        change(guest.broadcast, ".+");
        guest.participant.leave();
        QCOMPARE(guest.on(), "--");
        QCOMPARE(guest.asked(), "--");
        QTRY_VERIFY(room.clients().empty());

        guest.enter();
        guest.clock.step(20'000);
        guest.settle();
        QCOMPARE(guest.trace(), "");
        QCOMPARE(guest.on(), "--");
        QCOMPARE(room.streams.published(), QStringList());

        change(guest.broadcast, "++");
        room.hangUp();
        QTRY_COMPARE(guest.asked(), "--");
        QVERIFY(!guest.model.changingBroadcasting);
        change(guest.broadcast, "++");
        QCOMPARE(guest.asked(), "--");
    }

    void aLostConnectionEndsTheChangeAtOnce() {
        Room room;
        ConferenceGuest guest(room);
        change(guest.broadcast, "+.");
        guest.settle();
        room.forget();
        change(guest.broadcast, ".+");
        QVERIFY(room.waitFor("record.setClientStreamInfo"));
        guest.hear(); // now the client pauses before it publishes again
        QVERIFY(guest.model.changingBroadcasting);
        room.hangUp();
        QTRY_COMPARE(guest.asked(), "--");
        QCOMPARE(guest.on(), "--");
        QVERIFY(!guest.model.changingBroadcasting);
    }

    void aStreamThatEndsIsOff() {
        Room room;
        ConferenceGuest guest(room);
        const std::function<void()> faults[]{
            [&] { room.streams.cut(room.streams.published().at(0)); },
            [&] { guest.model.ownNetStream()->clear(); },
        };
        for (const auto &fault : faults) {
            change(guest.broadcast, "++");
            guest.settle();
            QCOMPARE(guest.seen(), "++");
            fault();
            QTRY_COMPARE(guest.on(), "--");
            QTRY_COMPARE(guest.seen(), "--");
        }
    }

    void theRoomIsFull() {
        Room room;
        room.conference.broadcastersLimit = 1;
        ConferenceGuest guest(room);
        change(guest.broadcast, "+.");
        guest.settle();
        room.usersList.add({.id = "ann", .audio = "on"});
        room.usersList.add({.id = "bea", .audio = "on"});
        change(guest.broadcast, ".+");
        guest.settle();
        QCOMPARE(guest.on(), "++");

        change(guest.broadcast, "--");
        guest.settle();
        guest.trace();
        change(guest.broadcast, "+.");
        guest.settle();
        QCOMPARE(guest.trace(), "info +-");
        QCOMPARE(guest.asked(), "--");
        QCOMPARE(guest.participant.notices.count("LimitNumberOfActiveUsers"), 1);
    }

    void whatIsMissingIsOff() {
        Room room;
        ConferenceGuest guest(room, media::Devices::Kind::None);
        change(guest.broadcast, "++");
        guest.settle();
        QCOMPARE(guest.trace(), "status --");
        QCOMPARE(guest.on(), "--");

        media::Devices::instance().use(media::Devices::Kind::Test);
        change(guest.broadcast, "++");
        guest.settle();
        QCOMPARE(guest.on(), "++");
        media::Devices::instance().use(media::Devices::Kind::None);
        QTRY_COMPARE(guest.asked(), "--");
        guest.settle();
        QCOMPARE(guest.seen(), "--");
        QCOMPARE(guest.participant.boxes().size(), 2); // one for each device
    }

    void aStopTakesTheQuestionBack() {
        test::Phone phone;
        phone.permissions[Device::Access::Microphone] = Permission::Denied;
        phone.answersAtOnce = false;
        Room room;
        ConferenceGuest guest(room);
        QStringList answers;
        const auto ask = [&] {
            guest.broadcast.ask(OwnBroadcast::Microphone, [&](const QString &answer) { answers += answer; });
        };
        ask();
        QCOMPARE(guest.asked(), "+-");
        change(guest.broadcast, "-.");
        QCOMPARE(guest.asked(), "--");
        phone.answer();
        QCOMPARE(answers, QStringList());
        ask();
        phone.answer();
        QCOMPARE(answers, QStringList{"denied"});
        QCOMPARE(guest.asked(), "--");

        // An answer to an older question doesn't count for a newer one. This is the same while the room is
        // still loading.
        answers.clear();
        ask();
        guest.model.initialized = false;
        change(guest.broadcast, "-.");
        QCOMPARE(guest.asked(), "--");
        guest.model.initialized = true;
        ask();
        phone.answer();
        QCOMPARE(answers, QStringList{"denied"});
    }

    void aStopTakesBackWhatIsNotYetAllowed() {
        Room room;
        ConferenceGuest guest(room);
        const auto both = guest.broadcast.changeOnceAllowed(On, On);
        change(guest.broadcast, "-.");
        guest.settle();
        both();
        guest.settle();
        QCOMPARE(guest.on(), "-+");

        const auto microphone = guest.broadcast.changeOnceAllowed(Keep, On);
        guest.participant.leave();
        QTRY_VERIFY(room.clients().empty());
        guest.enter();
        microphone();
        guest.settle();
        QCOMPARE(guest.trace(), "");
        QCOMPARE(guest.asked(), "--");
    }
};

PALVANT_SUITE(OwnBroadcastTest)
#include "OwnBroadcastTest.moc"
