#include "Meeting.h"
#include "core/translationsettings/StoredSettings.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/CameraPreview.h"
#include "desktop/controlpanel/SettingsView.h"
#include "modules/conference/ConferenceFacade.h"
#include "platform/media/Devices.h"
#include "support/Suite.h"

#include <QComboBox>

using namespace palvant;
using desktop::SettingsView;
using test::Meeting;

namespace {

TranslationSettingsManager &manager() {
    return TranslationSettingsManager::instance();
}

class Guest : public Meeting {
public:
    // Resets what earlier tests have chosen.
    Guest() {
        manager().currentCameraIndex = manager().currentMicrophoneIndex = 0;
        manager().setManualVideoSettings(false);
        manager().setManualAudioSettings(false);
        StoredSettings::write("default_video_preset", "normal");
    }

    bool open(SettingsView::Page page) {
        SettingsView::showSettingsInfo(page);
        return test::waitFor([this] { return program.user.find("Apply"); });
    }
    QComboBox *find(const QString &list) {
        for (auto *box : program.window().findChildren<QComboBox *>()) {
            if (box->isVisible() && box->accessibleName() == list)
                return box;
        }
        return nullptr;
    }
    void choose(const QString &list, const QString &value) {
        QComboBox *box = find(list);
        QVERIFY2(box && box->findText(value) >= 0, qPrintable(list + ' ' + value));
        box->setCurrentText(value);
        emit box->activated(box->currentIndex());
    }
    bool isChosen(const QString &list, const QString &value) {
        const QComboBox *box = find(list);
        return box && box->currentText() == value;
    }
    bool mayPress(const QString &button) {
        return program.user.find(button) && program.user.find(button)->isEnabled();
    }
    // Enters the room again: its presets and the stored settings are read as after a start of the program.
    void restart() {
        room.hangUp();
        QVERIFY(program.user.press("Connect again"));
        QVERIFY(room.waitFor("conference.getTranslationSettings"));
        QVERIFY(enter());
    }
};

} // namespace

class SettingsTest final : public QObject {
    Q_OBJECT

private slots:
    void whatIsSavedStays() {
        Guest guest;
        QVERIFY(guest.enter());
        QVERIFY(guest.room.waitFor("conference.getTranslationSettings"));
        QVERIFY(guest.open(SettingsView::Camera));
        QVERIFY(!guest.mayPress("Apply") && !guest.mayPress("OK"));
        guest.choose("Camera", "Camera 1");
        guest.choose("Quality", "High");
        QVERIFY(guest.press("Microphone"));
        guest.choose("Sound quality", "Low");
        // Nothing changes before the participant presses OK.
        QCOMPARE(manager().currentCameraIndex(), 0);
        QCOMPARE(manager().activeVideoPreset()->name(), "normal");
        QVERIFY(!StoredSettings::read("settings_cameraName").isValid());
        QVERIFY(guest.press("OK"));

        const auto isInForce = [] {
            return manager().camera()->settings().device == "Camera 1" &&
                   manager().camera()->settings().bitRate == 1200 &&
                   manager().activeAudioPreset()->name() == "low" && manager().encodeQuality() == 0;
        };
        QVERIFY(isInForce());
        guest.restart();
        QVERIFY(isInForce());
        QCOMPARE(TranslationSettingsManager().currentCameraIndex(), 1);
        // Only the changed settings are stored.
        for (const char *key : {"settings_gain", "settings_microphoneName", "cam_width", "mic_mode"})
            QVERIFY2(!StoredSettings::read(key).isValid(), key);
    }

    void aPreviewDoesntKeepThePictureOfACameraThatHasFailed() {
        Guest guest;
        QVERIFY(guest.enter());
        QVERIFY(guest.open(SettingsView::Camera));
        QVERIFY(guest.press("Show me the picture"));
        const auto *preview = guest.program.window().findChild<desktop::CameraPreview *>();
        QTRY_VERIFY(!preview->frame().isNull());
        emit manager().camera()->failed("No picture comes");
        QVERIFY(preview->frame().isNull());
        QTRY_VERIFY(guest.program.user.sees("This camera cannot be opened."));
    }

    void ownValues() {
        Guest guest;
        QVERIFY(guest.enter());
        QTRY_VERIFY(manager().manualVideoPreset());
        manager().manualVideoPreset()->bitRate = 333;
        manager().manualEchoPreset()->echoPath = "200";
        QVERIFY(guest.open(SettingsView::Camera));
        QVERIFY(guest.press("Own values"));
        QVERIFY(guest.isChosen("Bit rate, kbit/s", "333"));
        QVERIFY(guest.program.user.enter("Width", "640"));
        QCOMPARE(guest.program.user.find("Height")->property("text"), "480");
        guest.choose("Proportions", "16:9");
        QCOMPARE(guest.program.user.find("Height")->property("text"), "360");
        QVERIFY(guest.program.user.enter("Height", "96"));
        QCOMPARE(guest.program.user.find("Width")->property("text"), "170");
        QVERIFY(guest.press("Apply"));
        const auto size = [] { return manager().camera()->settings().size; };
        QCOMPARE(size(), QSize(170, 96));
        QCOMPARE(manager().camera()->settings().bitRate, 333);
        QVERIFY(guest.program.user.enter("Width", "0"));
        QVERIFY(guest.press("Microphone"));
        QVERIFY(guest.press("Own values"));
        guest.choose("Way of speaking", "Headset");
        QVERIFY(guest.press("OK"));
        QCOMPARE(size(), QSize(170, 96));
        guest.restart();
        QCOMPARE(size(), QSize(170, 96));
        QCOMPARE(manager().camera()->settings().bitRate, 333);
        QCOMPARE(manager().activeEchoPreset()->mode(), "headset");
        QCOMPARE(manager().activeEchoPreset()->echoPath(), "200");

        QVERIFY(guest.open(SettingsView::Camera));
        QVERIFY(guest.press("As set for the meeting"));
        QVERIFY(guest.isChosen("Quality", "Normal"));
        QVERIFY(guest.press("Microphone"));
        QVERIFY(guest.press("As set for the meeting"));
        QVERIFY(guest.press("OK"));
        QCOMPARE(manager().activeVideoPreset()->name(), "normal");
        QCOMPARE(manager().activeEchoPreset()->name(), "speakers");
    }

    void backToTheUsualValues() {
        Guest guest;
        QVERIFY(guest.enter());
        QVERIFY(guest.open(SettingsView::Camera));
        QVERIFY(guest.press("Own values"));
        const auto width = [&] { return guest.program.user.find("Width")->property("text"); };
        QVERIFY(guest.program.user.enter("Width", "777"));
        QVERIFY(guest.press("Back to the usual values"));
        QCOMPARE(width(), "320");
        QVERIFY(guest.press("Cancel"));
        QVERIFY(!manager().manualVideoSettings());
    }

    void aQualityThatIsNotOffered() {
        Guest guest;
        QVERIFY(guest.enter());
        QTRY_VERIFY(manager().videoPreset.size() > 2);
        manager().videoPreset.at(2)->isEnabled = false;
        QVERIFY(guest.open(SettingsView::Camera));
        guest.choose("Quality", "High");
        QVERIFY(guest.program.user.sees("This quality is not available to you."));
        QVERIFY(guest.press("OK"));
        QVERIFY(test::waitFor([&] { return guest.program.user.find("Apply"); }));
        QVERIFY(guest.isChosen("Quality", "Normal"));
        QVERIFY(!guest.mayPress("Apply"));
    }

    void aMicrophoneThatIsPluggedInLater() {
        Guest guest;
        QVERIFY(guest.enter());
        media::Devices &devices = media::Devices::instance();
        devices.use(media::Devices::Kind::None);
        QVERIFY(guest.open(SettingsView::Microphone));
        QVERIFY(guest.isChosen("Microphone", ""));
        devices.use(media::Devices::Kind::Test);
        QVERIFY(guest.isChosen("Microphone", "tone"));
        QVERIFY(!guest.mayPress("Apply")); // the participant has chosen nothing
    }

    void thePictureIsSeenByNobodyElse() {
        Guest guest;
        QVERIFY(guest.enter());
        QVERIFY(guest.open(SettingsView::Camera));
        const auto *preview = guest.program.window().findChild<desktop::CameraPreview *>();
        for (const char *camera : {"Camera 0", "Camera 1"}) {
            guest.choose("Camera", camera);
            QVERIFY(preview->frame().isNull());
            QVERIFY(guest.press("Show me the picture"));
            QTRY_VERIFY(!preview->frame().isNull());
        }
        guest.program.computer.permissions[Device::Access::Camera] = Permission::Denied;
        QVERIFY(guest.press("Show me the picture"));
        QVERIFY(guest.program.user.sees("This camera cannot be opened."));
        QVERIFY(guest.press("OK"));
        QVERIFY(guest.press("Cancel"));
        QCOMPARE(guest.own().video, "off");
        QVERIFY(guest.room.streams.published().empty());
        QCOMPARE(manager().currentCameraIndex(), 0);
    }

    void aHostSetsTheDevicesOfSomebodyElse() {
        Guest guest;
        QVERIFY(guest.enter());
        guest.room.usersList.add({.id = "ann", .name = "Ann <b>"});
        QTRY_COMPARE(guest.program.modules.usersList.model()->users.size(), 2);
        PVAPI::conferenceChangeUserSettings("ann");
        QTRY_VERIFY(guest.program.user.sees("Devices of Ann <b>"));
        QVERIFY(!guest.program.user.find("Show me the picture"));
        QVERIFY(guest.isChosen("Camera", "Webcam") && guest.isChosen("Quality", "Low"));
        guest.choose("Quality", "High");
        const QString before = manager().activeVideoPreset()->name();
        QVERIFY(guest.press("OK"));
        const QVariantList sent = guest.room.waitFor("conference.setUserSettings").arguments;
        QCOMPARE(sent.value(0), "ann");
        QVERIFY(sent.value(1).toList().contains("high"));
        QCOMPARE(manager().activeVideoPreset()->name(), before);
        QCOMPARE(guest.room.complaints(), QStringList());
    }

    void somebodyElseSetsTheOwnDevices() {
        Guest guest;
        QVERIFY(guest.enter());
        guest.room.usersList.add({.id = "ann", .name = "Ann <b>"});
        QTRY_COMPARE(guest.program.modules.usersList.model()->users.size(), 2);
        const auto settings = manager().userSettings();
        settings->selectedCameraIndex = 1;
        settings->videoSettings = manager().videoPreset.at(0)->clone();
        settings->micGain = 42;
        const auto set = [&] {
            guest.room.call("conference", "setUserBroadcastingSettings", {toArgument(*settings)});
        };
        const auto ask = [&] { guest.room.call("conference", "askForBroadcastSettings", {"ann"}); };
        set(); // nobody has asked
        ask();
        QTRY_VERIFY(guest.program.user.sees("The host Ann <b> asks"));
        QVERIFY(guest.press("Not now"));
        QVERIFY(guest.room.waitFor("conference.rejectBroadcastSettings"));
        QVERIFY(manager().micGain() != 42);
        ask();
        QVERIFY(guest.press("Allow"));
        const QVariantList given = guest.room.waitFor("conference.giveBroadcastSettings").arguments;
        QCOMPARE(given.value(0), "ann");

        set();
        QTRY_COMPARE(manager().micGain(), 42);
        QCOMPARE(manager().currentCameraIndex(), 1);
        QCOMPARE(manager().activeVideoPreset()->name(), "low");
        QCOMPARE(StoredSettings::read("default_video_preset"), "low");
        QVERIFY(guest.room.waitFor("conference.changeTranslationStatus"));
        QCOMPARE(guest.room.complaints(), QStringList());
    }
};

PALVANT_SUITE(SettingsTest)
#include "SettingsTest.moc"
