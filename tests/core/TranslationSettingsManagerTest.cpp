#include "core/translationsettings/TranslationSettingsManager.h"

#include "core/PlayerType.h"
#include "platform/media/Devices.h"
#include "support/Phone.h"
#include "support/Suite.h"

using namespace palvant;
using Access = Device::Access;
using Position = DeviceCamera::Position;

class TranslationSettingsManagerTest final : public QObject {
    Q_OBJECT

private slots:
    // This test has to be the first one, while there is no manager yet.
    void aLiveRoomAfterAReplayHasItsDevices() {
        test::Phone phone;
        PlayerType::setType(PlayerType::ONLINE_REPLAY);
        QCOMPARE(TranslationSettingsManager::instance().currentCameraIndex(), -1);
        PlayerType::setType(PlayerType::MOBILE);
        QCOMPARE(TranslationSettingsManager::instance().currentCameraIndex(), 0);
    }

    void asksTheParticipantOnce_data() {
        QTest::addColumn<Permission>("permission");
        QTest::addColumn<QStringList>("atOnce");
        QTest::addColumn<QStringList>("later");
        QTest::newRow("granted") << Permission::Granted << QStringList{"granted", "granted"} << QStringList();
        QTest::newRow("denied") << Permission::Denied << QStringList() << QStringList{"denied", "denied"};
        QTest::newRow("unknown") << Permission::Unknown << QStringList() << QStringList{"unknown", "unknown"};
    }
    void asksTheParticipantOnce() {
        QFETCH(Permission, permission);
        test::Phone phone;
        phone.permissions = {{Access::Camera, permission}, {Access::Microphone, permission}};
        phone.answersAtOnce = false;
        QStringList answers;
        const auto keep = [&](const QString &answer) { answers.append(answer); };
        TranslationSettingsManager::requestCamera(keep);
        TranslationSettingsManager::requestMicrophone(keep);
        QTEST(std::exchange(answers, {}), "atOnce");
        phone.answer();
        phone.answer();
        QTEST(answers, "later");
    }

    void findsCameras() {
        test::Phone phone;
        phone.lenses = {{"Desk", Position::None}, {"0", Position::Back}, {"1", Position::Back}};
        const auto nameOf = [](const std::optional<DeviceCamera> &camera) {
            return camera ? camera->name : "none";
        };
        using Manager = TranslationSettingsManager;
        QCOMPARE(nameOf(Manager::getCameraByLocation("back")), "0");
        QCOMPARE(nameOf(Manager::getCameraByLocation("front")), "none");
        QCOMPARE(nameOf(Manager::getCameraByLocation("Desk")), "none");
        QCOMPARE(nameOf(Manager::getCameraByName("Desk")), "Desk");
        QCOMPARE(nameOf(Manager::getCameraByName("unplugged")), "1");
        QCOMPARE(Manager::getCameraPosition(phone.lenses[0]), "Desk");
        QCOMPARE(Manager::getCameraPosition(phone.lenses[1]), "back");
        phone.lenses.clear();
        QCOMPARE(nameOf(Manager::getCameraByName("Desk")), "none");
    }

    void theCameraFollowsTheChoice() {
        test::Phone phone;
        TranslationSettingsManager manager;
        const auto used = [&] { return manager.camera() ? manager.camera()->settings().device : "none"; };
        QCOMPARE(used(), "Camera 0");
        manager.mobileCamera = TranslationSettingsManager::FRONT;
        QCOMPARE(used(), "Camera 1");
        manager.mobileCamera = "Camera 0";
        QCOMPARE(used(), "Camera 0");
        phone.lenses = {{"Camera 0", Position::Back}};
        manager.mobileCamera = TranslationSettingsManager::FRONT;
        QCOMPARE(used(), "none");
    }

    void theRoomsPresetsReplaceThoseBefore() {
        test::Phone phone;
        TranslationSettingsManager manager;
        for (int round = 0; round < 3; ++round) {
            manager.setPresets(roomSettings());
            QCOMPARE(manager.videoPreset.size(), 2);
            QCOMPARE(manager.audioPreset.size(), 3);
            QCOMPARE(manager.echoPreset.size(), 1);
            QCOMPARE(manager.encodeQuality(), 3);
            QCOMPARE(manager.activeVideoPreset(), manager.videoPreset.at(1));
            QCOMPARE(manager.manualVideoPreset()->name(), "manual");
            QCOMPARE(manager.activeEchoPreset(), manager.echoPreset.first());
        }
        manager.setPresets({});
        QVERIFY(manager.videoPreset.isEmpty() && !manager.activeVideoPreset() &&
                !manager.manualVideoPreset());
        QCOMPARE(manager.encodeQuality(), 7);
    }

    void presetsSetTheDevices() {
        test::Phone phone;
        TranslationSettingsManager manager;
        const media::Camera::Settings &camera = manager.camera()->settings();
        QVERIFY(!camera.useH264);
        manager.setPresets(roomSettings());
        QCOMPARE(camera.size, QSize(640, 480));
        QCOMPARE(camera.frameRate, 25);
        QCOMPARE(camera.keyFrame, 50);
        QCOMPARE(camera.bitRate, 900);
        QCOMPARE(camera.quality, 70);
        QVERIFY(camera.useH264);
        manager.activeVideoPreset()->useH264 = false;
        QVERIFY(!camera.useH264);
        manager.activeVideoPreset()->width = 0;
        manager.setCameraOptions();
        QCOMPARE(camera.size, QSize(320, 240));
        manager.activeVideoPreset()->width = 640;

        manager.setActiveVideoPreset("small");
        QCOMPARE(camera.size, QSize(160, 120));
        QVERIFY(!manager.videoPreset.first()->isDefault());
        manager.setDefaultVideoPreset("large");
        QCOMPARE(camera.size, QSize(640, 480));
        manager.setDefaultAudioPreset("C");
        QCOMPARE(manager.encodeQuality(), 6);
        manager.activeVideoPreset()->useH264 = true;
        QVERIFY(camera.useH264);
        manager.setPresets({}); // those of another room
        QVERIFY(!camera.useH264);
    }

    void echoIsChosenOnlyAtAComputer_data() {
        QTest::addColumn<bool>("phone");
        QTest::addColumn<bool>("useEcho");
        QTest::addColumn<bool>("isCancelled");
        QTest::newRow("phone") << true << false << true;
        QTest::newRow("computer, off") << false << false << false;
        QTest::newRow("computer, on") << false << true << true;
    }
    void echoIsChosenOnlyAtAComputer() {
        QFETCH(bool, phone);
        QFETCH(bool, useEcho);
        const test::Phone device;
        media::Devices::instance().use(media::Devices::Kind::Test);
        if (!phone)
            PlayerType::setType(PlayerType::WEB);
        TranslationSettingsManager manager;
        manager.setPresets(roomSettings());
        manager.useEcho = useEcho;
        manager.micGain = 30;
        const media::Microphone::Settings settings = manager.microphone()->settings();
        QTEST(settings.echo.isCancelled, "isCancelled");
        QCOMPARE(settings.gain, 30);
        QCOMPARE(TranslationSettingsManager().micGain(), 30);
        PlayerType::setType(PlayerType::MOBILE);
    }

    void findsMicrophonesThatAreToldLater() {
        const test::Phone device;
        media::Devices::instance().use(media::Devices::Kind::None);
        TranslationSettingsManager manager;
        QVERIFY(!manager.microphone());
        media::Devices::instance().use(media::Devices::Kind::Test);
        QCOMPARE(manager.currentMicrophoneIndex(), 0);
        QCOMPARE(manager.microphone()->settings().device, "tone");
    }

    void theFirstCameraIsPluggedInLater() {
        test::Phone phone;
        const QList<DeviceCamera> lenses = std::exchange(phone.lenses, {});
        media::Devices::instance().use(media::Devices::Kind::None);
        TranslationSettingsManager manager;
        manager.setPresets(roomSettings());
        phone.lenses = lenses;
        media::Devices::instance().use(media::Devices::Kind::Test);
        QCOMPARE(manager.currentCameraIndex(), 0);
        QCOMPARE(manager.camera()->settings().device, "Camera 0");
        QCOMPARE(manager.camera()->settings().frameRate, manager.activeVideoPreset()->frameRate());
    }

    void theCameraInUseStaysWhenAnotherOneComesFirst() {
        test::Phone phone;
        media::Devices::instance().use(media::Devices::Kind::None);
        TranslationSettingsManager manager;
        QCOMPARE(manager.camera()->settings().device, "Camera 0");
        phone.lenses.prepend({"Desk", Position::None});
        media::Devices::instance().use(media::Devices::Kind::Test);
        manager.setPresets(roomSettings()); // sets the camera's options
        QCOMPARE(manager.camera()->settings().device, "Camera 0");
        QCOMPARE(manager.currentCameraIndex(), 1);
    }

    void settingsTravel() {
        const QVariantList values = toArgument(roomSettings()).toList();
        QCOMPARE(values.size(), 5 + 3 * 13 + 3 * 4 + 8);
        TranslationSettings copy;
        ParamsReader in(values);
        copy.read(in);
        QCOMPARE(in.valuesLeft(), 0);
        QCOMPARE(toArgument(copy).toList(), values);
        QVERIFY(copy.videoSettings[1]->equals(roomSettings().videoSettings[1].get()));
        QVERIFY(!copy.videoSettings[1]->equals(copy.videoSettings[0].get()));

        UserBroadcastingSettings own;
        own.camList = QVariantList{"front", "back"};
        own.micList = QVariantList{"tone"};
        own.videoSettings = copy.videoSettings[1];
        const QVariantList travelling = toArgument(own).toList();
        QCOMPARE(travelling.size(), 37);
        ParamsReader back(travelling);
        QCOMPARE(toArgument(*back.readObject<UserBroadcastingSettings>()).toList(), travelling);
        QVERIFY(own.toString().startsWith("camList: front,back, micList: tone, "));
        QVERIFY(own.toString().contains(", videoSettings: {name: large, caption: , "));
    }

private:
    static TranslationSettings roomSettings() {
        TranslationSettingsManager::instance().isH264 = true;
        const auto preset = []<class Kind>(std::shared_ptr<Kind> preset, const QString &name) {
            preset->name = name;
            preset->isManual = name == "manual";
            preset->isDefault = name == "large" || name == "B" || name == "loudspeakers";
            return preset;
        };
        TranslationSettings settings;
        for (const char *name : {"small", "large", "manual"}) {
            const auto video = preset(std::make_shared<VideoPreset>(), name);
            video->width = video->isDefault ? 640 : 160;
            video->height = video->isDefault ? 480 : 120;
            video->frameRate = 25;
            video->keyFrame = 50;
            video->bitRate = 900;
            video->minQuality = 70;
            video->useH264 = true;
            settings.videoSettings.push_back(video);
        }
        for (const char *name : {"A", "B", "C"})
            settings.audioSettings.push_back(preset(std::make_shared<AudioPreset>(), name));
        settings.echoSettings.push_back(preset(std::make_shared<EchoPreset>(), "loudspeakers"));
        settings.echoSettings[0]->echoPath = "256";
        return settings;
    }
};

PALVANT_SUITE(TranslationSettingsManagerTest)
#include "TranslationSettingsManagerTest.moc"
