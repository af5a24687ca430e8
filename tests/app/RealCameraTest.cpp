#include "platform/media/VideoDecoder.h"
#include "platform/rtmp/PeerStream.h"
#include "room/Room.h"
#include "support/RealProgram.h"
#include "support/SoundServers.h"
#include "support/Suite.h"
#include "support/UsbCameras.h"

using namespace palvant;
using test::UsbCameras;

namespace {

const QString cameraFailed = "The camera does not work, and others cannot see you.";
const QString previewFailed = "This camera cannot be opened.";

// A participant who uses the real program, and what the room gets from it.
class Guest final : public QObject {
public:
    explicit Guest(const QList<UsbCameras::Camera> &plugged = {{}}) {
        room.personalData.role = room::Permissions::SPEAKER;
        for (int i = 0; i < plugged.size(); ++i)
            cameras.plugIn(2 * i, plugged[i]);
        connect(&room, &room::Room::entered, this, [this](room::Client *client) {
            connect(client->peer(), &rtmp::Peer::published, this, &Guest::watch);
        });
    }

    void start(const QString &client = "desktop") { program.emplace(client, storage.path(), room.link()); }
    bool press(const QStringList &controls) {
        return std::ranges::all_of(controls, [this](const QString &name) { return program->press(name); });
    }

    // What the room was told: "microphone on, camera off".
    QString told() {
        const room::Person *own = room.usersList.find("guest1");
        return own ? QString("microphone %1, camera %2").arg(own->audio, own->video) : QString();
    }

    // Waits for new pictures in which the bar moves in front of a wall of this colour.
    bool isSeen(const QColor &wall = Qt::red, QSize size = {320, 240}) {
        const auto isNear = [](const QColor &one, const QColor &other) {
            return std::hypot(one.red() - other.red(), one.green() - other.green(),
                              one.blue() - other.blue()) < 30;
        };
        m_picture = {};
        QSet<int> places;
        return test::waitFor([&] {
            const QImage image = m_picture.image();
            if (image.size() != size || !isNear(image.pixelColor(size.width() - 5, size.height() - 5), wall))
                return false;
            for (int place = 0; place < 8; ++place) {
                if (isNear(image.pixelColor(size.width() * (2 * place + 1) / 16, size.height() / 4),
                           Qt::white))
                    places += place;
            }
            return places.size() > 2;
        });
    }
    bool isHeard() {
        return test::waitFor([this, before = m_sounds] { return m_sounds > before + 10; });
    }

    room::Room room;
    UsbCameras cameras;
    const QTemporaryDir storage;
    std::optional<test::RealProgram> program;

private:
    void watch(rtmp::PeerStream *stream) {
        const auto decoder = std::make_shared<media::VideoDecoder>();
        connect(stream, &rtmp::PeerStream::received, this, [this, decoder](const rtmp::Message &message) {
            m_sounds += message.type == rtmp::MessageType::Audio;
            if (message.type != rtmp::MessageType::Video)
                return;
            for (const auto &picture : decoder->decode(message.body, message.time))
                m_picture = picture.frame;
        });
    }

    media::Frame m_picture;
    int m_sounds = 0;
};

} // namespace

class RealCameraTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        m_sound.start();
        m_sound.plugIn();
    }

    void isSeenUntilTheProgramEnds_data() {
        QTest::addColumn<QString>("client");
        QTest::addColumn<QString>("format");
        QTest::newRow("computer") << "desktop"
                                  << "MJPG";
        QTest::newRow("phone") << "phone"
                               << "YUYV";
        QTest::newRow("two planes") << "desktop"
                                    << "NV12";
    }
    void isSeenUntilTheProgramEnds() {
        QFETCH(QString, client);
        QFETCH(QString, format);
        Guest guest({{.format = format}});
        guest.start(client);
        QVERIFY(guest.press({"Camera"}));
        QVERIFY(guest.isSeen());
        QCOMPARE(guest.cameras.mode(0), format + " 320x240 20");
        QVERIFY(!guest.cameras.isOff(0));
        QVERIFY(guest.press({"Camera"}));
        QTRY_VERIFY(guest.cameras.isOff(0));

        QVERIFY(guest.press({"Camera", "Microphone"}));
        QTRY_COMPARE(guest.told(), "microphone on, camera on");
        QVERIFY(guest.isSeen());
        guest.program->askToEnd();
        QVERIFY(guest.program->ends());
        QVERIFY(guest.cameras.isOff(0));
        QCOMPARE(guest.room.complaints(), QStringList());
    }

    void aFaultIsTold_data() {
        QTest::addColumn<QString>("client");
        QTest::addColumn<QString>("fault");
        for (const char *fault : {"busy", "pulled", "stalls", "hangs", "lies"})
            QTest::newRow(fault) << "desktop" << fault;
        QTest::newRow("busy, on a phone") << "phone"
                                          << "busy";
    }
    void aFaultIsTold() {
        QFETCH(QString, client);
        QFETCH(QString, fault);
        Guest guest;
        std::unique_ptr<QFile> otherProgram = fault == "busy" ? guest.cameras.occupy(0) : nullptr;
        guest.start(client);
        QVERIFY(guest.press({"Camera", "Microphone"}));
        if (!otherProgram) {
            QVERIFY(guest.isSeen());
            fault == "pulled" ? guest.cameras.pullCable(0) : guest.cameras.setFault(0, fault, true);
        }
        QTRY_VERIFY(guest.program->sees(cameraFailed));
        QTRY_COMPARE(guest.told(), "microphone on, camera off");
        QVERIFY(guest.isHeard());

        otherProgram = nullptr;
        fault == "pulled" ? guest.cameras.plugIn(4, {}) : guest.cameras.setFault(0, fault, false);
        QVERIFY(guest.press({"OK"}));
        QTRY_VERIFY(guest.program->isLit("Microphone"));
        QVERIFY(!guest.program->isLit("Camera"));
        QVERIFY(guest.press({"Camera"}));
        QVERIFY(guest.isSeen());
        QTRY_COMPARE(guest.told(), "microphone on, camera on");
    }

    void aCameraThatHangsDoesntHoldUpTheProgram_data() {
        QTest::addColumn<bool>("fromTheStart");
        QTest::newRow("on air") << false;
        QTest::newRow("from the start") << true;
    }
    void aCameraThatHangsDoesntHoldUpTheProgram() {
        QFETCH(bool, fromTheStart);
        Guest guest;
        guest.cameras.setFault(0, "hangs", fromTheStart);
        guest.start();
        if (!fromTheStart) {
            QVERIFY(guest.press({"Camera"}));
            QVERIFY(guest.isSeen());
            guest.cameras.setFault(0, "hangs", true);
        }
        QVERIFY(guest.press({"Microphone"}));
        QTRY_VERIFY(guest.told().startsWith("microphone on"));
        guest.program->askToEnd();
        QVERIFY(guest.program->ends());
    }

    void eachCameraIsListedOnce() {
        const QString first = "Integrated Camera", second = "Integrated Camera 2";
        Guest guest({{}, {.format = "GREY"}, {.wall = Qt::blue}, {.name = "Part"}, {.name = "Part"}});
        guest.cameras.setFault(6, "receiver", true);
        guest.cameras.setFault(8, "processor", true);
        guest.start();
        QVERIFY(guest.press({"Camera settings"}));
        QTRY_COMPARE(guest.program->entriesOf("Camera"), (QStringList{first, second}));
        guest.cameras.pullCable(0);
        QTRY_COMPARE(guest.program->entriesOf("Camera"), QStringList{second});
        guest.cameras.plugIn(0, {});
        QTRY_COMPARE(guest.program->entriesOf("Camera"), (QStringList{second, first}));
    }

    void aCameraThatHangsDoesntHideTheOthers() {
        const QString hanging = "Integrated Camera", other = "Desk Camera";
        Guest guest({{}, {.wall = Qt::blue, .name = other}});
        guest.cameras.setFault(0, "hangs", true);
        guest.start();
        QVERIFY(guest.press({"Camera settings"}));
        QTRY_COMPARE(guest.program->entriesOf("Camera"), QStringList{other});
        guest.cameras.setFault(0, "hangs", false);
        QTRY_COMPARE(guest.program->entriesOf("Camera"), (QStringList{other, hanging}));
        QVERIFY(guest.press({"Cancel", "Camera"}));
        QVERIFY(guest.isSeen(Qt::blue));
    }

    void theSettingsChangeOnAir() {
        Guest guest({{}, {.wall = Qt::blue, .name = "Desk Camera"}});
        guest.start();
        QVERIFY(guest.press({"Camera"}));
        QVERIFY(guest.isSeen());
        QVERIFY(guest.press({"Camera settings", "Show me the picture"}));
        QVERIFY(guest.program->chooseNextIn("Quality"));
        QVERIFY(guest.press({"Apply"}));
        QVERIFY(guest.isSeen(Qt::red, {640, 480}));
        QCOMPARE(guest.cameras.mode(0), "MJPG 640x480 20");

        QVERIFY(guest.program->chooseNextIn("Camera"));
        QVERIFY(guest.press({"Show me the picture"}));
        QTRY_VERIFY(!guest.cameras.mode(2).isEmpty());
        QVERIFY(guest.press({"OK"}));
        QVERIFY(guest.isSeen(Qt::blue, {640, 480}));
        QTRY_VERIFY(guest.cameras.isOff(0));

        // When the chosen camera goes, the other one goes on air only after a press of the button.
        guest.cameras.pullCable(2);
        QTRY_VERIFY(guest.program->sees(cameraFailed));
        QTRY_COMPARE(guest.told(), "microphone off, camera off");
        QVERIFY(guest.press({"OK", "Camera"}));
        QVERIFY(guest.isSeen(Qt::red, {640, 480}));
        QVERIFY(guest.press({"Camera settings"}));
        QTRY_VERIFY(guest.program->sees("Integrated Camera"));
        guest.cameras.plugIn(2, {.wall = Qt::blue, .name = "Desk Camera"});
        QVERIFY(guest.isSeen(Qt::blue, {640, 480}));
    }

    void aPhoneUsesTheChosenCameraWhenItComesLate_data() {
        QTest::addColumn<bool>("isOnAir");
        QTest::newRow("off air") << false;
        QTest::newRow("on air with another one, which stays") << true;
    }
    void aPhoneUsesTheChosenCameraWhenItComesLate() {
        QFETCH(bool, isOnAir);
        const UsbCameras::Camera desk{.wall = Qt::blue, .name = "Desk Camera"};
        Guest guest({{}, desk});
        guest.start("phone");
        QTRY_VERIFY(guest.program->sees("Participants")); // the view before the room has a menu, too
        QVERIFY(guest.press({"Menu", "Settings", "Camera: Integrated Camera", "Desk Camera"}));
        QTRY_VERIFY(guest.program->sees("Camera: Desk Camera"));
        guest.program->askToEnd();
        QVERIFY(guest.program->ends());

        for (const int camera : {0, 2})
            guest.cameras.setFault(camera, "hangs", true); // so no camera is found yet
        guest.start("phone");
        QVERIFY(guest.press({"Camera"}));
        QTRY_VERIFY(guest.program->sees("This device has no camera."));
        QVERIFY(guest.press({"OK", "Menu", "Settings"}));
        guest.cameras.setFault(0, "hangs", false);
        QTRY_VERIFY(guest.program->sees("Camera: Integrated Camera"));
        if (isOnAir) {
            QVERIFY(guest.press({"Back", "Camera"}));
            QVERIFY(guest.isSeen());
            QVERIFY(guest.press({"Menu", "Settings"}));
            guest.cameras.setFault(2, "hangs", false);
            const auto choice = [&] {
                QFile settings(guest.storage.filePath("settings.xml"));
                return settings.open(QFile::ReadOnly) ? settings.readAll() : QByteArray();
            };
            QTRY_VERIFY(choice().contains("<camera>Integrated Camera<"));
            QVERIFY(guest.program->sees("Camera: Integrated Camera"));
            QVERIFY(guest.isSeen());
            return;
        }
        guest.cameras.setFault(2, "hangs", false);
        QTRY_VERIFY(guest.program->sees("Camera: Desk Camera"));
        QVERIFY(guest.press({"Back", "Camera"}));
        QVERIFY(guest.isSeen(Qt::blue));
    }

    void theButtonWorksAfterAPreviewHasFailed() {
        Guest guest;
        std::unique_ptr<QFile> otherProgram = guest.cameras.occupy(0);
        guest.start();
        QVERIFY(guest.press({"Camera settings", "Show me the picture"}));
        QTRY_VERIFY(guest.program->sees(previewFailed));
        otherProgram = nullptr;
        QVERIFY(guest.press({"OK", "Cancel", "Camera"}));
        QVERIFY(guest.isSeen());
    }

    void theChosenCameraIsUsedAlsoIfItComesLate() {
        const UsbCameras::Camera desk{.wall = Qt::blue, .name = "Desk Camera"};
        Guest guest({{}, desk});
        guest.start();
        QVERIFY(guest.press({"Camera settings"}));
        QVERIFY(guest.program->chooseNextIn("Camera"));
        QVERIFY(guest.press({"OK"}));
        guest.program->askToEnd();
        QVERIFY(guest.program->ends());

        guest.cameras.pullCable(2);
        guest.start();
        QVERIFY(guest.press({"Camera settings"}));
        QTRY_COMPARE(guest.program->entriesOf("Camera").size(), 1);
        guest.cameras.plugIn(2, desk);
        QTRY_COMPARE(guest.program->entriesOf("Camera").size(), 2);
        QVERIFY(guest.press({"Cancel", "Camera"}));
        QVERIFY(guest.isSeen(Qt::blue));
    }

private:
    test::SoundServer m_sound{false};
};

PALVANT_SUITE(RealCameraTest)
#include "RealCameraTest.moc"
