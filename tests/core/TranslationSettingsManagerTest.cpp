#include "core/translationsettings/TranslationSettingsManager.h"
#include "support/Phone.h"
#include "support/Suite.h"

using namespace palvant;
using Access = Device::Access;
using Position = DeviceCamera::Position;

class TranslationSettingsManagerTest final : public QObject {
    Q_OBJECT

private slots:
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
};

PALVANT_SUITE(TranslationSettingsManagerTest)
#include "TranslationSettingsManagerTest.moc"
