#include "ConferenceGuest.h"
#include "core/Const.h"
#include "core/PlayerType.h"
#include "lib/store/Cookies.h"
#include "modules/record/RecordFacade.h"
#include "platform/widgets/Button.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::conference;
using room::Room;
using test::ConferenceGuest;

namespace {

struct Guest : ConferenceGuest {
    using ConferenceGuest::ConferenceGuest;

    QString slotList() const {
        QStringList all;
        for (const TranslationPointer &slot : model.translationWindowsList)
            all += slot->streamId + ":" + slot->userId;
        return all.join(' ');
    }
    void call(const QString &command, const QVariantList &arguments = {}) {
        room.call("conference", command, arguments);
        hear();
    }
    // The message of the box that is open.
    QString box() const {
        const QList<AlertEX *> boxes = participant.boxes();
        return boxes.size() == 1 ? boxes[0]->accessibleDescription()
                                 : QString::number(boxes.size()) + " boxes";
    }
    void answer(Button *const AlertEX::*button) {
        Button *const pressed = participant.boxes().value(0)->*button;
        QTRY_VERIFY(test::isReached(pressed));
        test::tap(pressed);
    }
};

} // namespace

class ConferenceTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void cleanup() { PlayerType::setType(PlayerType::MOBILE); }

    void slotsFollowTheServer() {
        Room room;
        room.usersList.add({.id = "ann", .name = "Ann"});
        room.conference.broadcast("ann", true, true);
        Guest guest(room);
        QCOMPARE(guest.slotList(), "1:ann");
        const TranslationPointer ann = guest.model.translationWindowsList.first();
        QCOMPARE(ann->name(), "Ann");
        QCOMPARE(ann->netStream()->name(), "stream$ann");

        PVAPI::addTranslationWindow();
        QTRY_COMPARE(guest.slotList(), "1:ann 2:");
        const TranslationPointer second = guest.model.getWindowById("2");
        const TranslationPointer changed = second->clone();
        changed->userId = "bea";
        PVAPI::updateTranslationWindow(*changed);
        QTRY_COMPARE(guest.slotList(), "1:ann 2:bea");
        QCOMPARE(second->netStream()->name(), "stream$bea");

        PVAPI::conferenceMoveUpOT("1");
        QTRY_VERIFY(ann->movedUp());
        PVAPI::conferenceMoveUpOT("1");
        QTRY_VERIFY(!ann->movedUp());
        PVAPI::conferenceMoveUpOT("1");
        QTRY_VERIFY(ann->movedUp());
        room.forget();
        PVAPI::closeTranslationWindow(*ann);
        QTRY_COMPARE(guest.slotList(), "2:bea");
        QVERIFY(!ann->netStream());
        QCOMPARE(room.waitFor("conference.setSettingsParameter").arguments, (QVariantList{"movedUp", ""}));

        guest.call("closeStreamById", {2});
        QVERIFY(room.waitFor("conference.getStreams"));
        PVAPI::setConferenceModeration(ConferenceSettings::PREMODERATION);
        QTRY_COMPARE(PVAPI::getConferenceModeration(), ConferenceSettings::PREMODERATION);
        PVAPI::conferenceSetUserParameter("presence", "true");
        QTRY_VERIFY(guest.model.presence());
        QCOMPARE(guest.slotList(), "2:bea 3:guest1");
        QCOMPARE(room.complaints(), QStringList());

        guest.call("addTranslationWindows", {QVariant(QVariantList{3, "4", "cid"})});
        QCOMPARE(guest.slotList(), "2:bea 3:guest1");
        QTRY_COMPARE(room.complaints().size(), 1);
    }

    void aSlotKeepsHowItIsHeard() {
        Room room;
        Guest guest(room);
        guest.call("addTranslationWindows", {QVariant(QVariantList{1, "1", "ann"})});
        const TranslationPointer slot = guest.model.getWindowById("1");
        slot->volume = 150;
        slot->createNS();
        QCOMPARE(slot->netStream()->playback().volume(), 1.5);
        guest.call("updateTranslationWindows", {QVariant(QVariantList{1, "1", "bea"})});
        QCOMPARE(slot->netStream()->playback().volume(), 1.5);
        slot->receiveAudio = false;
        QCOMPARE(slot->netStream()->playback().volume(), 0);
        slot->receiveAudio = true;
        QCOMPARE(slot->netStream()->playback().volume(), 1.5);
        guest.call("addTranslationWindows", {QVariant(QVariantList{1, "1", "bea"})});
        QCOMPARE(guest.model.getWindowById("1")->netStream()->playback().volume(), 0.85);
    }

    void hostsAskBeforeTheyStartADevice_data() {
        QTest::addColumn<QString>("device");
        QTest::addColumn<QString>("question");
        QTest::addColumn<QString>("on");
        QTest::newRow("microphone") << "Microphone"
                                    << "The host <b>Ann asks you to turn on your microphone."
                                    << "+-";
        QTest::newRow("camera") << "Camera"
                                << "The host <b>Ann asks you to turn on your camera."
                                << "-+";
    }
    void hostsAskBeforeTheyStartADevice() {
        QFETCH(QString, device);
        QFETCH(QString, on);
        Room room;
        room.usersList.add({.id = "ann", .name = "<b>Ann"});
        room.usersList.add({.id = "bea", .name = "Bea"});
        Guest guest(room);
        const auto force = [&](const QString &what) {
            room.conference.force("ann", ModelsFacade::getOwnUserId(), "force" + device + what);
            guest.hear();
        };
        const auto rejected = [&] { return room.waitFor("conference.reject" + device).arguments; };
        force("Start");
        QTEST(guest.box(), "question");
        force("Start");
        QTEST(guest.box(), "question");
        guest.answer(&AlertEX::cancelButton);
        QCOMPARE(rejected(), QVariantList{true});
        force("Start");
        guest.call("removeForce" + device + "Alert");
        QCOMPARE(guest.box(), "0 boxes");

        force("Start");
        guest.answer(&AlertEX::okButton);
        const bool &forced = device == "Camera" ? guest.model.forcedCam() : guest.model.forcedMic();
        QVERIFY(forced);
        guest.settle();
        QCOMPARE(guest.on(), on);
        force("Stop");
        guest.settle();
        QCOMPARE(guest.on(), "--");
        QVERIFY(!forced);
        QCOMPARE(guest.box(), "The host <b>Ann has turned off your " + device.toLower() + '.');
        guest.call("force" + device + "Stop", {"bea"});
        QCOMPARE(guest.box(), "The host Bea has turned off your " + device.toLower() + '.');

        media::Devices::instance().use(media::Devices::Kind::None);
        guest.answer(&AlertEX::okButton);
        force("Start");
        QCOMPARE(rejected(), QVariantList{false});
        QCOMPARE(guest.box(), "0 boxes");
        QCOMPARE(room.complaints(), QStringList());
    }

    void whoLosesARightOnAirIsTold_data() {
        QTest::addColumn<QString>("on");
        QTest::addColumn<QString>("turnedOff"); // by a host, at the same moment
        QTest::addColumn<QString>("told");
        const QString lost = "You no longer have the right to use the ";
        QTest::newRow("off air") << "--"
                                 << ""
                                 << "0 boxes";
        QTest::newRow("microphone") << "+-"
                                    << "" << lost + "microphone here. It is off now.";
        QTest::newRow("camera") << "-+"
                                << "" << lost + "camera here. It is off now.";
        QTest::newRow("both") << "++"
                              << "" << lost + "camera and the microphone here. They are off now.";
        QTest::newRow("turned off") << "+-"
                                    << "Microphone"
                                    << "The host Ann has turned off your microphone.";
    }
    void whoLosesARightOnAirIsTold() {
        QFETCH(QString, on);
        QFETCH(QString, turnedOff);
        Room room;
        room.usersList.add({.id = "ann", .name = "Ann"});
        Guest guest(room);
        if (on[0] == '+')
            PVAPI::startOwnAudioStream();
        if (on[1] == '+')
            PVAPI::startOwnVideoStream();
        guest.settle();
        QCOMPARE(guest.on(), on);
        room.call("permissions", "updateOwnPermissions",
                  {QVariant(QVariantList{2, "conferenceCameraPublishPerm", false, "",
                                         "conferenceMicrophonePublishPerm", false, ""})});
        if (!turnedOff.isEmpty())
            guest.call("force" + turnedOff + "Stop", {"ann"});
        guest.settle();
        guest.clock.step(1000);
        QCOMPARE(guest.on(), "--");
        QTEST(guest.box(), "told");
        QCOMPARE(room.complaints(), QStringList());
    }

    void theRightGoesAfterAHostHasStartedADevice_data() {
        QTest::addColumn<bool>("isPhone");
        QTest::addColumn<QString>("device");
        QTest::addColumn<QString>("on");
        QTest::newRow("phone, camera") << true << "Camera"
                                       << "--";
        QTest::newRow("phone, microphone") << true << "Microphone"
                                           << "--";
        QTest::newRow("computer") << false << "Camera"
                                  << "-+";
    }
    void theRightGoesAfterAHostHasStartedADevice() {
        QFETCH(bool, isPhone);
        QFETCH(QString, device);
        PlayerType::setType(isPhone ? PlayerType::MOBILE : PlayerType::WEB);
        Room room;
        room.usersList.add({.id = "ann", .name = "Ann"});
        Guest guest(room);
        const QString own = ModelsFacade::getOwnUserId();
        const auto takeRight = [&] {
            room.permissions.grant(own, "conference" + device + "PublishPerm", false);
            guest.hear();
            guest.settle();
            guest.clock.step(1000);
        };
        const auto start = [&] {
            room.conference.force("ann", own, "force" + device + "Start");
            guest.hear();
            guest.answer(&AlertEX::okButton);
            guest.settle();
        };
        start();
        const QString started = guest.on();
        QVERIFY(started != "--");
        takeRight();
        QTEST(guest.on(), "on");
        QCOMPARE(guest.box().startsWith("You no longer have the right"), isPhone);
        if (!isPhone)
            return;

        // A host can still ask a participant who doesn't have the right.
        guest.answer(&AlertEX::okButton);
        start();
        QCOMPARE(guest.on(), started);
        takeRight();
        QCOMPARE(guest.on(), "--");
    }

    void nobodyIsToldOfRightsThatEndWithTheRoom() {
        Room room;
        Guest guest(room);
        PVAPI::startBothStreams();
        guest.settle();
        guest.participant.leave();
        guest.clock.step(1000);
        QCOMPARE(guest.box(), "0 boxes");
    }

    void theServerAsksBeforeItStartsADevice() {
        Room room;
        Guest guest(room);
        const auto boxes = [&] { return guest.participant.boxes().size(); };
        guest.call("turnOnTranslation");
        guest.call("turnOnCamera"); // the question for the camera is open already
        QCOMPARE(boxes(), 2);
        QCOMPARE(guest.asked(), "--");
        guest.call("turnOffMicrophone");
        QCOMPARE(guest.box(), "The host asks you to turn on your camera.");
        guest.answer(&AlertEX::okButton);
        guest.settle();
        QCOMPARE(guest.on(), "-+");
        guest.call("turnOnTranslation"); // the camera is on, so only the microphone is asked for
        QCOMPARE(guest.box(), "The host asks you to turn on your microphone.");
        guest.answer(&AlertEX::cancelButton);
        guest.settle();
        QCOMPARE(guest.on(), "-+");
        QVERIFY(!room.commands().contains("conference.rejectMicrophone"));
        guest.call("turnOffCamera");
        media::Devices::instance().use(media::Devices::Kind::None);
        guest.call("turnOnMicrophone");
        QCOMPARE(boxes(), 0);
    }

    void hostsHearWhyADeviceStaysOff_data() {
        QTest::addColumn<QVariantList>("answer");
        QTest::addColumn<QString>("expected");
        QTest::newRow("declined") << QVariantList{"ann", true} << "Ann does not want to turn on the camera.";
        QTest::newRow("missing") << QVariantList{"ann", false, false} << "Ann has no camera.";
        QTest::newRow("silent") << QVariantList{"ann", false, true}
                                << "Ann has not answered whether to turn on the camera.";
        QTest::newRow("gone") << QVariantList{"bea", false} << "has no camera.";
    }
    void hostsHearWhyADeviceStaysOff() {
        QFETCH(QVariantList, answer);
        Room room;
        room.usersList.add({.id = "ann", .name = "Ann"});
        Guest guest(room);
        PVAPI::conferenceStartUserCam("ann", true);
        PVAPI::conferenceStartUserMic("ann", false);
        QCOMPARE(room.waitFor("conference.startUserCamera").arguments, QVariantList{"ann"});
        QCOMPARE(room.waitFor("conference.stopUserMicrophone").arguments, QVariantList{"ann"});
        QVariant status;
        PVAPI::usersListGetCamStatus("ann", {[&](const QVariant &answer) { status = answer; }});
        QTRY_COMPARE(status, "off");
        guest.call("userRejectedCamera", answer);
        QTEST(guest.box(), "expected");
    }

    void refusalsComeTogether() {
        Room room;
        for (int i = 0; i < 400; ++i)
            room.usersList.add({.id = QString::number(i), .name = QString("<%1>").arg(i)});
        Guest guest(room);
        QStringList expected;
        for (int i = 0; i < 400; ++i) {
            room.call("conference", "userRejectedCamera", {QString::number(i), true});
            expected += QString("<%1> does not want to turn on the camera.").arg(i);
        }
        guest.call("userRejectedMicrophone", {"7", true, true});
        guest.call("userRejectedMicrophone", {"7", true, true});
        expected += "<7> has not answered whether to turn on the microphone.";
        QCOMPARE(guest.box().split('\n'), expected);
        guest.answer(&AlertEX::okButton);
        guest.call("userRejectedCamera", {"1", false});
        QCOMPARE(guest.box(), "<1> has no camera.");
    }

    void aPhoneGivesNoSettings() {
        Room room;
        Guest guest(room);
        guest.call("askForBroadcastSettings", {"ann"});
        QCOMPARE(room.waitFor("conference.rejectBroadcastSettingsOnMobile").arguments, QVariantList{"ann"});
        QCOMPARE(guest.box(), "0 boxes");
    }

    void aRecordingTouchesNoDevice_data() {
        QTest::addColumn<QString>("command");
        for (const char *command : {"turnOnTranslation", "turnOnCamera", "turnOnMicrophone"})
            QTest::newRow(command) << command;
        for (const char *command : {"forceCameraStart", "forceMicrophoneStop", "setDefaultVideoPreset"})
            QTest::newRow(command) << command;
    }
    void aRecordingTouchesNoDevice() {
        QFETCH(QString, command);
        Room room;
        Guest guest(room);
        const auto preset = TranslationSettingsManager::instance().activeVideoPreset();
        PlayerType::setType(PlayerType::ONLINE_REPLAY);
        guest.call(command, command.startsWith("turn") ? QVariantList() : QVariantList{"high"});
        QCOMPARE(guest.asked(), "--");
        QCOMPARE(guest.box(), "0 boxes");
        QCOMPARE(TranslationSettingsManager::instance().activeVideoPreset(), preset);
        QCOMPARE(guest.trace(), "");
    }

    void theParticipantsOwnSettingsStandOverTheRooms() {
        const auto store = [](const QString &key, const QVariant &value) {
            Cookies::i().setCookies(Const::ROOM_COOKIES, key, value);
        };
        TranslationSettingsManager &manager = TranslationSettingsManager::instance();
        Room room;
        {
            Guest guest(room);
            QCOMPARE(manager.activeVideoPreset()->name(), "normal");
            QCOMPARE(manager.activeEchoPreset()->name(), "speakers");
            QVERIFY(manager.useEcho());
            // The room's setting isn't stored, since the next room may have another one.
            QVERIFY(!Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, "settings_isEcho").isValid());
        }
        store("default_video_preset", "manual");
        store("cam_bitRate", 77);
        store("cam_width", 200);
        store("manualAudioSettings", true);
        store("mic_mode", "fullDuplex");
        store("mic_echoPath", "256");
        store("settings_isEcho", false);
        {
            Guest guest(room);
            QCOMPARE(manager.activeVideoPreset(), manager.manualVideoPreset());
            QCOMPARE(manager.camera()->settings().bitRate, 77);
            QCOMPARE(manager.camera()->settings().size, QSize(200, 240));
            QCOMPARE(manager.activeEchoPreset(), manager.manualEchoPreset());
            QCOMPARE(manager.activeEchoPreset()->echoPath(), "256");
            QVERIFY(!manager.useEcho());
        }
    }

    void aRecordedRoomIsNeverShownAsUnrecorded() {
        Room room;
        Guest guest(room);
        record::RecordModel &model = *guest.participant.modules.record.model();
        PVAPI::recordStartStopRecord(true);
        QVERIFY(model.recordChangingProcess());
        QTRY_VERIFY(model.record() && !model.recordChangingProcess());
        for (const bool fails : {false, true}) {
            if (fails)
                room.fail("record.setSettingsParameter");
            else
                room.answer("record.setSettingsParameter", QVariant());
            PVAPI::recordStartStopRecord(false);
            QTRY_COMPARE(guest.box(), "The recording could not be stopped. Please try again.");
            QVERIFY(model.record() && !model.recordChangingProcess());
            guest.answer(&AlertEX::okButton);
        }
        room.call("record", "changeSettingsParameter", {"record", "1"});
        QTRY_VERIFY(!model.record());

        // If the participant leaves during a change, the next change must still be possible.
        room.hold("record.setSettingsParameter");
        PVAPI::recordStartStopRecord(true);
        guest.participant.leave();
        QVERIFY(!model.recordChangingProcess());
    }
};

PALVANT_SUITE(ConferenceTest)
#include "ConferenceTest.moc"
