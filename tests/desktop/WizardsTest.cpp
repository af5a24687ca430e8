#include "Meeting.h"
#include "core/translationsettings/StoredSettings.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/wizards/WizardsView.h"
#include "desktop/wizards/miccam/MicCamSettingsModule.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "support/Heard.h"
#include "support/Suite.h"

#include <QStackedWidget>

using namespace palvant;
using desktop::MicCamSettingsModule;
using desktop::Wizard;
using desktop::WizardsView;
using media::Devices;
using test::Meeting;

namespace {

const QStringList KEYS{"settings_isHeadset",      "settings_isEcho", "settings_isEchoQuality",
                       "settings_microphoneName", "settings_gain",   "settings_cameraName"};

class Host : public Meeting {
public:
    Host() { forget(); }

    // Enters the room without stored choices, and waits until the room's settings are applied.
    bool enter() {
        TranslationSettingsManager &manager = TranslationSettingsManager::instance();
        manager.setPresets({});
        const bool isThere = Meeting::enter() && test::waitFor([&] { return !manager.echoPreset.isEmpty(); });
        forget();
        return isThere;
    }
    static void forget() {
        TranslationSettingsManager::instance().setManualAudioSettings(false);
        for (const QString &key : KEYS)
            StoredSettings::write(key, {});
    }

    Wizard *wizard() {
        for (auto *wizard : program.window().findChildren<Wizard *>()) {
            if (wizard->isOpen())
                return wizard;
        }
        return nullptr;
    }
    int step() { return wizard() ? wizard()->findChild<QStackedWidget *>()->currentIndex() : -1; }
    bool mayPress(const QString &button) {
        return program.user.find(button) && program.user.find(button)->isEnabled();
    }
    bool openDevices() {
        MicCamSettingsModule::showMicCamWizard();
        return test::waitFor([this] { return wizard() != nullptr; });
    }
    bool goTo(int place) {
        while (step() < place && press("Next"))
            ;
        return step() == place;
    }
    void pressEnter() { QTest::keyClick(program.window().windowHandle(), Qt::Key_Return); }
    bool hasClosed() {
        return test::waitFor([this] { return !wizard(); });
    }
};

} // namespace

class WizardsTest final : public QObject {
    Q_OBJECT

private slots:
    void theWayThroughTheDevices_data() {
        QTest::addColumn<bool>("headset");
        QTest::addColumn<bool>("manual");
        QTest::addColumn<bool>("mic");
        QTest::addColumn<bool>("cam");
        QTest::addColumn<QString>("steps"); // index of each step, and what the participant reads
        QTest::addColumn<QString>("stored");
        QTest::newRow("headset") << true << false << true << true
                                 << "0:1/8 2:2/8 3:3/8 4:4/8 5:5/8 6:6/8 7:7/8 8:8/8"
                                 << "true false halfDuplex tone 80 Camera 0";
        QTest::newRow("loudspeakers")
            << false << false << true << true << "0:1/9 1:2/9 2:3/9 3:4/9 4:5/9 5:6/9 6:7/9 7:8/9 8:9/9"
            << "false true halfDuplex tone 80 Camera 0";
        QTest::newRow("own values") << false << true << true << true
                                    << "0:1/9 2:3/9 3:4/9 4:5/9 5:6/9 6:7/9 7:8/9 8:9/9"
                                    << "false false halfDuplex tone 80 Camera 0";
        QTest::newRow("no microphone")
            << true << false << false << true << "0:1/8 2:2/8 3:3/8 4:4/8 7:7/8 8:8/8"
            << "true false halfDuplex - - Camera 0";
        QTest::newRow("no camera") << true << false << true << false
                                   << "0:1/8 2:2/8 3:3/8 4:4/8 5:5/8 6:6/8 8:8/8"
                                   << "true false halfDuplex tone 80 -";
        QTest::newRow("neither") << true << false << false << false << "0:1/8 2:2/8 3:3/8"
                                 << "- - - - - -";
    }
    void theWayThroughTheDevices() {
        QFETCH(bool, headset);
        QFETCH(bool, manual);
        QFETCH(bool, mic);
        QFETCH(bool, cam);
        Host host;
        QVERIFY(host.enter());
        TranslationSettingsManager &manager = TranslationSettingsManager::instance();
        manager.setManualAudioSettings(manual);
        Devices::instance().use(mic ? Devices::Kind::Test : Devices::Kind::None);
        if (!cam)
            host.program.computer.lenses.clear();
        QVERIFY(host.openDevices());
        QVERIFY(host.press(headset ? "A headset or headphones" : "Loudspeakers"));
        host.room.forget();

        const auto place = [&] {
            const QString count =
                host.program.user.texts().filter(QRegularExpression("^\\d of \\d$")).value(0);
            return QString::number(host.step()) + ':' + QString(count).replace(" of ", "/");
        };
        QStringList way{place()};
        while (host.mayPress("Next")) {
            if (host.step() == 1)
                QVERIFY(host.press("Echo cancellation"));
            QVERIFY(host.press("Next"));
            way << place();
        }
        QTEST(way.join(' '), "steps");
        if (host.mayPress("Save")) {
            QCOMPARE(host.program.user.texts().contains("None"), !mic || !cam);
            QVERIFY(host.press("Save") && host.press("OK"));
        }
        QStringList stored;
        for (const QString &key : KEYS)
            stored << (StoredSettings::read(key).isNull() ? "-" : StoredSettings::read(key).toString());
        QTEST(stored.join(' '), "stored");
        if (host.wizard()) { // the wizard is still open: go back through all steps
            QStringList back{place()};
            while (host.mayPress("Back")) {
                QVERIFY(host.press("Back"));
                back.prepend(place());
            }
            QCOMPARE(back, way);
            return;
        }
        QCOMPARE(manager.useEcho(), !headset && !manual);
        QCOMPARE(manager.currentMicrophoneIndex(), 0);
        QVERIFY(host.room.journal().empty());
    }

    void whatIsSavedIsThereAgain() {
        Host host;
        QVERIFY(host.enter());
        StoredSettings::write("settings_isHeadset", false);
        StoredSettings::write("settings_isEcho", true);
        StoredSettings::write("settings_gain", 42);
        StoredSettings::write("settings_cameraName", "Camera 1");
        StoredSettings::write("settings_microphoneName", "gone");
        QVERIFY(host.openDevices());
        QVERIFY(host.isLit("Loudspeakers"));
        QVERIFY(host.goTo(1));
        QVERIFY(host.isLit("Echo cancellation"));
        QVERIFY(host.goTo(8));
        for (const char *text : {"Camera 1", "tone", "42", "Loudspeakers, in turns"})
            QVERIFY2(host.program.user.sees(text), text);
    }

    void refusedDevices() {
        Host host;
        QVERIFY(host.enter());
        auto &permissions = host.program.computer.permissions;
        permissions[Device::Access::Microphone] = Permission::Denied;
        QVERIFY(host.openDevices());
        QVERIFY(host.goTo(3));
        QVERIFY(host.program.user.sees("Allow this program to use the microphone"));
        QVERIFY(!host.mayPress("Next"));
        QVERIFY(host.press("Back"));
        permissions[Device::Access::Microphone] = Permission::Granted;
        permissions[Device::Access::Camera] = Permission::Denied;
        QVERIFY(host.press("Next"));
        QVERIFY(host.program.user.sees("Allow this program to use the camera"));
        QVERIFY(host.goTo(7));
        QTRY_VERIFY(host.program.user.sees("This camera cannot be opened."));
    }

    void theTestSoundEnds() {
        Host host;
        QVERIFY(host.enter());
        QVERIFY(host.openDevices());
        QVERIFY(host.goTo(4));
        QVERIFY(host.press("Play the test sound"));
        QVERIFY(!host.mayPress("Next") && !host.mayPress("Back"));
        host.pressEnter(); // plays the sound again, and doesn't leave the step
        QTRY_VERIFY(test::heardLoudness() > 0.1);
        QTRY_VERIFY(host.mayPress("Next") && host.mayPress("Back"));
    }

    // The broadcast and the wizard never use the devices at the same time.
    void theBroadcastAndTheWizardTakeTurns() {
        Host host;
        QVERIFY(host.enter());
        const auto &model = PVAPI::conferenceGetConferenceModel();
        const QString question = "The wizard needs the camera";
        QVERIFY(host.press("Camera"));
        QTRY_COMPARE(host.own().video, "on");
        QVERIFY(host.openDevices());
        QTRY_VERIFY(host.program.user.sees(question));
        QVERIFY(host.press("Go on broadcasting"));
        QVERIFY(host.hasClosed());
        QCOMPARE(host.own().video, "on");

        QVERIFY(host.openDevices());
        QVERIFY(host.press("Stop and check"));
        QTRY_COMPARE(host.own().video, "off");
        QVERIFY(host.goTo(6));
        const auto hearsMyself = [] { return test::heardTone(440) > 0.05; };
        QTRY_VERIFY(hearsMyself());
        host.room.call("conference", "turnOnMicrophone");
        QVERIFY(host.press("Turn on"));
        QTRY_VERIFY(host.program.user.sees(question));
        QVERIFY(model.askedAudio);
        QTRY_VERIFY(!hearsMyself());
        QVERIFY(host.press("Stop and check"));
        QVERIFY(!model.askedAudio);
        QTRY_VERIFY(hearsMyself());
        host.room.call("conference", "turnOnMicrophone");
        QVERIFY(host.press("Turn on"));
        QTRY_VERIFY(host.program.user.sees(question) && !hearsMyself());
        host.room.call("conference", "turnOffMicrophone"); // the broadcast ends, so the question closes
        QTRY_VERIFY(!host.program.user.sees(question) && hearsMyself());
        QVERIFY(host.press("Close"));
        QVERIFY(host.hasClosed());
        QTRY_VERIFY(!hearsMyself());
        QCOMPARE(host.room.complaints(), QStringList());
    }

    void settingUpTheRoom() {
        Host host;
        QVERIFY(host.enter());
        QVERIFY(host.press("First steps"));
        QVERIFY(host.press("Set up the meeting"));
        QVERIFY(test::waitFor([&] { return host.wizard() != nullptr; }));
        QVERIFY(host.goTo(1));
        QVERIFY(host.press("Only those whom a host chooses"));
        QVERIFY(host.goTo(3));
        QVERIFY(host.program.user.sees("Only those whom a host chooses"));
        host.room.forget();
        host.room.fail("conference.setModeration");
        QVERIFY(host.press("Save"));
        QTRY_VERIFY(host.program.user.sees("The server did not change who may broadcast."));
        QStringList sent;
        for (const room::Command &command : host.room.journal())
            sent << command.name + ' ' + command.arguments.value(0).toString();
        QCOMPARE(sent, (QStringList{"controlPanel.chooseLayout l1", "conference.setModeration preModeration",
                                    "chat.setModeration postModeration"}));
        QVERIFY(!host.wizard());
    }

    // Enter works in the wizard that lies on top.
    void enter() {
        Host host;
        QVERIFY(host.enter());
        QVERIFY(host.press("First steps"));
        QVERIFY(host.press("Quick tour"));
        QVERIFY(test::waitFor([&] { return host.wizard() != nullptr; }));
        for (const int step : {1, 2, 3}) {
            host.pressEnter();
            QKeyEvent held(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r", true);
            QCoreApplication::sendEvent(QApplication::focusWidget(), &held);
            QCOMPARE(host.step(), step);
        }
        host.pressEnter();
        QVERIFY(host.hasClosed());
        auto *chooser = host.program.window().findChild<WizardsView *>();
        QVERIFY(chooser && chooser->isOpen());
        chooser->setFocus();
        QVERIFY(host.press("Hide"));
        host.pressEnter();
        QTRY_VERIFY(host.program.user.find("First steps"));
        QVERIFY(!host.isLit("First steps"));
    }

    // The Tab key reaches the controls of the step before the wizard's buttons.
    void byKeyboardAlone() {
        Host host;
        QVERIFY(host.enter());
        QVERIFY(host.openDevices());
        QStringList passed;
        for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Down, Qt::Key_Tab, Qt::Key_Tab}) {
            QTest::keyClick(host.program.window().windowHandle(), key);
            const auto *button = qobject_cast<QAbstractButton *>(QApplication::focusWidget());
            passed << (button ? button->text() : QString());
        }
        QCOMPARE(passed.mid(1), (QStringList{"A headset or headphones", "Loudspeakers", "Close", "Next"}));
        host.pressEnter();
        QCOMPARE(host.step(), 1);

        const auto pressEscape = [&] {
            QTest::keyClick(host.program.window().windowHandle(), Qt::Key_Escape);
        };
        const QString explanation = "What others say comes out of your loudspeakers";
        QVERIFY(host.press("What is an echo?"));
        QTRY_VERIFY(host.program.user.sees(explanation));
        pressEscape();
        QTRY_VERIFY(!host.program.user.sees(explanation));
        QCOMPARE(host.step(), 1);
        pressEscape();
        QVERIFY(host.hasClosed());
    }

    void newcomers_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<bool>("opens");
        QTest::newRow("host") << room::Permissions::HOST << true;
        QTest::newRow("listener") << room::Permissions::LISTENER << false;
    }
    void newcomers() {
        QFETCH(QString, role);
        QFETCH(bool, opens);
        Meeting meeting(role);
        const auto autoShow = [] { return StoredSettings::read("autoShowWizards"); };
        StoredSettings::write("autoShowWizards", {});
        QVERIFY(meeting.program.waitForRoom());
        const auto isOpen = [&] { return meeting.program.window().findChild<WizardsView *>() != nullptr; };
        QCOMPARE(QTest::qWaitFor(isOpen, opens ? test::patience : 200), opens);
        QCOMPARE(autoShow(), opens ? QVariant(false) : QVariant());
    }
};

PALVANT_SUITE(WizardsTest)
#include "WizardsTest.moc"
