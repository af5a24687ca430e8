#include "mobile/conference/ConferenceView.h"
#include "Program.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "mobile/SlidingBar.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/views/SimpleBroadcastingRenderer.h"
#include "platform/media/Devices.h"
#include "platform/media/VideoDisplay.h"
#include "platform/widgets/phone/IdleTime.h"
#include "room/Performer.h"
#include "room/Pictures.h"
#include "support/Heard.h"
#include "support/Suite.h"

using namespace palvant;
using conference::SimpleBroadcastingRenderer;
using room::Performer;
using room::Room;

namespace {

const QString microphone = "conferenceMicrophonePublishPerm";

// A participant with the whole phone client, in a room where Ann broadcasts.
struct Guest {
    explicit Guest(media::Devices::Kind devices = media::Devices::Kind::Test) {
        media::Devices::instance().use(devices);
        room.usersList.add({.id = "ann", .name = "Ann"});
        room.portal.files["/bea.png"] = {.body = room::portrait(1), .type = "image/png"};
        room.usersList.add({.id = "bea", .name = "Bea", .image = "bea.png"});
        ann.emplace(room, "ann", QImage::fromData(room::portrait(0)));
        program.start(room.link());
        QVERIFY(test::waitFor([&] { return program.user.sees("Participants"); }));
    }

    // The views of the places, in their order on the screen.
    QList<SimpleBroadcastingRenderer *> faces() {
        auto all = program.window().findChildren<SimpleBroadcastingRenderer *>();
        std::ranges::sort(all, {}, [](auto *face) { return std::pair(face->y(), face->x()); });
        return all;
    }
    QStringList names() {
        QStringList all;
        for (const auto *face : faces())
            all += face->accessibleName();
        return all;
    }
    media::VideoDisplay *display(int face = 0) {
        return faces().value(face)->findChild<media::VideoDisplay *>();
    }
    const QString &own() const { return room.clients().at(0)->userId; }
    bool isLit(const QString &button) const {
        return static_cast<QAbstractButton *>(program.user.find(button))->isChecked();
    }
    QString audio() const { return room.usersList.find(own())->audio; }

    Room room;
    std::optional<Performer> ann;
    test::Program program;
};

} // namespace

class ConferenceViewTest final : public QObject {
    Q_OBJECT

private slots:
    void seesAndHearsTheOthers() {
        Guest guest;
        QCOMPARE(guest.names(), QStringList{"Ann"});
        QTRY_COMPARE(guest.display()->frame().size(), QSize(320, 240));
        QTRY_VERIFY(test::heardTone(440) > 0.1);
        const media::VideoDisplay *display = guest.display();

        // A stream goes on playing when other participants come, and when its place is shown in another way.
        guest.room.conference.broadcast("bea", true, false);
        QTRY_COMPARE(guest.names(), (QStringList{"Ann", "Bea"}));
        const auto middle = [](const QImage &picture) { return picture.pixelColor(picture.rect().center()); };
        const QColor face = middle(QImage::fromData(room::portrait(1)));
        QTRY_COMPARE(middle(guest.faces().at(1)->grab().toImage()), face);
        guest.room.usersList.change("ann", [](room::Person &person) { person.name = "Anna"; });
        guest.room.call("conference", "changeSettingsParameter", {"movedUp", "1"});
        QTRY_COMPARE(guest.names(), (QStringList{"Anna", "Bea"}));
        QVERIFY(guest.program.user.press("Chat"));
        QVERIFY(guest.program.user.press("Presenters"));
        QVERIFY(guest.program.user.press("Presenters"));
        PVAPI::conferenceGetConferenceModel().swapWindows(0, 1);
        QTRY_COMPARE(guest.names(), (QStringList{"Bea", "Anna"}));
        QCOMPARE(guest.display(1), display);
        QCOMPARE(guest.room.streams.plays(), (QStringList{"stream$ann", "stream$bea"}));

        // If the camera is switched off, the picture disappears, but the sound goes on.
        guest.room.usersList.change("ann", [](room::Person &person) { person.video = "off"; });
        QTRY_VERIFY(!display->isVisible());
        QTRY_VERIFY(test::heardTone(440) > 0.1);
        QCOMPARE(guest.room.streams.plays().size(), 2);
        guest.room.usersList.change("ann", [](room::Person &person) { person.video = "on"; });
        QTRY_VERIFY(display->isVisible() && !display->frame().isNull());
        QTest::qWait(200);
        guest.program.clock.step(1'000);
        QCOMPARE(guest.room.streams.plays().size(), 2);
        // Whoever has turned off this picture hears on without a break.
        const auto place = PVAPI::conferenceGetConferenceModel().translationWindowsList.find(
            [](const conference::TranslationVO &one) { return one.userId == "ann"; });
        place->receiveVideo = false;
        for (const char *state : {"off", "on"})
            guest.room.usersList.change("ann", [state](room::Person &person) { person.video = state; });
        QTest::qWait(200);
        guest.program.clock.step(1'000);
        QTest::qWait(200);
        QCOMPARE(guest.room.streams.plays().size(), 2);
        place->receiveVideo = true;
        // If no picture comes with the camera, the stream is played anew.
        guest.ann->broadcast(true, false);
        QTRY_VERIFY(!display->isVisible());
        guest.room.usersList.change("ann", [](room::Person &person) { person.video = "on"; });
        QTRY_VERIFY(display->isVisible());
        guest.program.clock.step(1'000);
        QTRY_COMPARE(guest.room.streams.plays().size(), 3);
        QCOMPARE(guest.room.streams.players("stream$ann"), 1u);

        guest.ann.reset();
        QTRY_COMPARE(guest.names(), QStringList{"Bea"});
        QTRY_COMPARE(guest.room.streams.players("stream$ann"), 0u);
        QTRY_VERIFY(test::heardTone(440) < 0.01);
        QCOMPARE(guest.room.complaints(), QStringList());
    }

    void aPlaceIsGivenToSomebodyElse() {
        Guest guest;
        QTRY_COMPARE(guest.room.streams.players("stream$ann"), 1u);
        guest.room.call("conference", "updateTranslationWindows", {QVariant(QVariantList{1, "1", "bea"})});
        QTRY_COMPARE(guest.names(), QStringList{"Bea"});
        QTRY_COMPARE(guest.room.streams.plays(), (QStringList{"stream$ann", "stream$bea"}));
        QTRY_COMPARE(guest.room.streams.players("stream$ann"), 0u);
        guest.room.call("conference", "updateTranslationWindows", {QVariant(QVariantList{1, "1", ""})});
        QTRY_COMPARE(guest.names(), QStringList{"Free"});
        QTRY_COMPARE(guest.room.streams.players("stream$bea"), 0u);
        guest.room.call("conference", "addTranslationWindows", {QVariant(QVariantList{1, "1", "ann"})});
        QTRY_COMPARE(guest.names(), QStringList{"Ann"});
        QTRY_COMPARE(guest.room.streams.players("stream$ann"), 1u);
    }

    void facesKeepTheirPlaces() {
        Guest guest;
        const auto places = [&] {
            QList<QRect> all;
            for (const auto *face : guest.faces())
                all.append({face->mapTo(&guest.program.window(), QPoint()), face->size()});
            return all;
        };
        for (const QString name : {"Bea", "Cat", "Dan", "Eve"}) {
            guest.room.usersList.add({.id = name.toLower(), .name = name});
            guest.room.conference.broadcast(name.toLower(), true, false);
        }
        guest.room.call("conference", "addTranslationWindows", {QVariant(QVariantList{1, "free", ""})});
        QTRY_COMPARE(guest.names(), (QStringList{"Ann", "Bea", "Cat", "Dan", "Eve", "Free"}));
        const QList<QRect> before = places();
        const int middle = guest.program.window().width() / 2;
        QVERIFY(std::abs((before[3] | before[4]).center().x() - middle) <= 1);
        QVERIFY(std::abs(before[5].center().x() - middle) <= 1);
        QVERIFY(before[5].height() * 2 < before[0].height());

        const auto bar = [&] { return guest.program.window().findChild<mobile::SlidingBar *>()->height(); };
        const int whole = bar();
        for (int i = 0; i < 40; ++i)
            guest.program.window().findChild<IdleTime *>()->tick();
        QTRY_VERIFY(bar() < whole);
        QCoreApplication::sendPostedEvents();
        QCOMPARE(places(), before);
        QTRY_COMPARE(bar(), 0);
        QCOMPARE(places(), before);
    }

    // While the presenters are hidden and the microphone is on, the bottom bar stays, since nothing else
    // shows this.
    void theBottomBarTellsWhoIsHeardUnseen() {
        Guest guest;
        const auto barsAtRest = [&] {
            for (int i = 0; i < 40; ++i)
                guest.program.window().findChild<IdleTime *>()->tick();
            QList<bool> shown;
            for (const auto *bar : guest.program.window().findChildren<mobile::SlidingBar *>())
                shown += bar->height() > 0;
            return shown;
        };
        QVERIFY(guest.program.user.press("Presenters"));
        QVERIFY(guest.program.user.press("Microphone"));
        QTRY_COMPARE(barsAtRest(), (QList{false, true}));
        QVERIFY(guest.program.user.press("Microphone"));
        QTRY_COMPARE(barsAtRest(), (QList{false, false}));
    }

    void nobodyIsHeardTwiceAfterAReconnect() {
        Guest guest;
        QVERIFY(guest.program.user.press("Microphone"));
        QTRY_COMPARE(guest.audio(), "on");
        for (int round = 0; round < 3; ++round) {
            guest.room.hangUp();
            QVERIFY(guest.program.user.press("Connect again"));
            QVERIFY(test::waitFor([&] { return guest.program.user.sees("Participants"); }));
        }
        QTRY_COMPARE(guest.room.streams.players("stream$ann"), 1u);
        QCOMPARE(guest.names(), QStringList{"Ann"});
        QVERIFY(!guest.isLit("Microphone"));
        QCOMPARE(guest.audio(), "off");
        QCOMPARE(guest.room.streams.published(), QStringList());
    }

    void peopleSeeThemselvesAsInAMirror() {
        Guest guest;
        QVERIFY(guest.program.user.press("Camera"));
        QTRY_COMPARE(guest.faces().size(), 2);
        QImage picture(320, 240, QImage::Format_RGB32);
        picture.fill(Qt::black);
        QPainter(&picture).fillRect(0, 0, 160, 240, Qt::white);
        const auto isLeftWhite = [&] {
            emit TranslationSettingsManager::instance().camera()->frameTaken(media::Frame(picture));
            const QImage seen = guest.display(1)->grab().toImage();
            return seen.pixelColor(seen.width() / 4, seen.height() / 2).lightness() > 128;
        };
        QTRY_VERIFY(!guest.display(1)->frame().isNull());
        QVERIFY(!isLeftWhite());
        TranslationSettingsManager::instance().mobileCamera = TranslationSettingsManager::BACK;
        QVERIFY(isLeftWhite());
    }

    void aTapReversesWhatWasAskedLast() {
        Guest guest;
        test::User &user = guest.program.user;
        QVERIFY(user.press("Microphone"));
        QVERIFY(guest.isLit("Microphone"));
        QVERIFY(user.press("Microphone"));
        QVERIFY(!guest.isLit("Microphone"));
        QVERIFY(user.press("Camera"));
        const auto onAir = [&] {
            guest.program.clock.step(100);
            return guest.names().contains(guest.room.usersList.find(guest.own())->name);
        };
        QTRY_VERIFY(onAir());
        QCOMPARE(guest.audio(), "off");
        QTRY_VERIFY(!guest.display(1)->frame().isNull());
        QCOMPARE(guest.room.streams.players("stream$" + guest.own()), 0u);
        QVERIFY(user.press("Camera"));
        QTRY_VERIFY(!onAir());
        QCOMPARE(guest.room.streams.published(), QStringList());
    }

    void theOwnPlaceTellsTheTruthBeforeTheServer() {
        Guest guest;
        QVERIFY(guest.program.user.press("Microphone"));
        QTRY_COMPARE(guest.audio(), "on");
        QTRY_COMPARE(guest.faces().size(), 2);
        const auto picture = [&] { return guest.faces().at(1)->grab().toImage(); };
        const QImage heard = picture();
        QCOMPARE(picture(), heard);
        guest.room.hold("conference.changeTranslationStatus");
        QVERIFY(guest.program.user.press("Microphone"));
        QVERIFY(picture() != heard);
        QCOMPARE(guest.audio(), "on");
    }

    void anotherCameraTakesOver() {
        Guest guest;
        test::User &user = guest.program.user;
        QVERIFY(user.press("Camera"));
        QTRY_COMPARE(guest.room.streams.published().size(), 1);
        QVERIFY(user.press("Menu"));
        QVERIFY(user.press("Settings"));
        QVERIFY(user.press("Camera: Front camera"));
        guest.room.forget();
        QVERIFY(user.press("Back camera"));
        QVERIFY(guest.room.waitFor("record.setClientStreamInfo"));
        QCOMPARE(TranslationSettingsManager::instance().camera()->settings().device, "Camera 0");
    }

    void aHostMayTakeTheRight() {
        Guest guest;
        test::User &user = guest.program.user;
        QVERIFY(user.press("Microphone"));
        QTRY_COMPARE(guest.audio(), "on");
        guest.room.permissions.grant(guest.own(), microphone, false);
        QTRY_COMPARE(guest.audio(), "off");
        guest.program.clock.step(1000);
        QVERIFY(user.sees("You no longer have the right to use the microphone"));
        QVERIFY(user.press("OK"));
        QTRY_VERIFY(!user.find("Microphone")->isEnabled());
        guest.room.permissions.grant(guest.own(), microphone);
        QTRY_VERIFY(user.find("Microphone")->isEnabled());
        QVERIFY(!guest.isLit("Microphone"));
    }

    void theRightMayGoWhileTheSystemAsks() {
        Guest guest;
        test::Phone &phone = guest.program.phone;
        phone.permissions[Device::Access::Microphone] = Permission::Denied;
        phone.answersAtOnce = false;
        QVERIFY(guest.program.user.press("Microphone"));
        guest.room.permissions.grant(guest.own(), microphone, false);
        QTRY_VERIFY(!guest.program.user.find("Microphone")->isEnabled());
        phone.permissions[Device::Access::Microphone] = Permission::Granted;
        guest.room.forget();
        phone.answer();
        QVERIFY(!guest.isLit("Microphone"));
        QVERIFY(!guest.room.commands().contains("record.setClientStreamInfo"));
    }

    void saysWhyADeviceStaysOff_data() {
        QTest::addColumn<QString>("fault");
        QTest::addColumn<QString>("message");
        QTest::newRow("denied") << "denied"
                                << "The app may not use the microphone";
        QTest::newRow("missing") << "missing"
                                 << "This device has no microphone";
        QTest::newRow("full") << "full"
                              << "As many people are on air as the meeting allows";
    }
    void saysWhyADeviceStaysOff() {
        QFETCH(QString, fault);
        QFETCH(QString, message);
        using Kind = media::Devices::Kind;
        Guest guest(fault == "missing" ? Kind::None : Kind::Test);
        if (fault == "denied")
            guest.program.phone.permissions[Device::Access::Microphone] = Permission::Denied;
        if (fault == "full")
            TranslationSettingsManager::instance().translationsLimit = 1;
        QVERIFY(guest.program.user.press("Microphone"));
        QTRY_VERIFY(guest.program.user.sees(message));
        QVERIFY(guest.program.user.press("OK"));
        QTRY_VERIFY(guest.program.user.find("Microphone"));
        QVERIFY(!guest.isLit("Microphone"));
        QCOMPARE(guest.audio(), "off");
    }

    void theMicrophonesVolumeIsKept() {
        Guest guest;
        const auto gain = [] { return TranslationSettingsManager::instance().micGain(); };
        const int before = gain();
        guest.program.window().resize(320, 568);
        for (const auto &[button, expected] : {std::pair("Cancel", before), std::pair("OK", 0)}) {
            QVERIFY(guest.program.user.press("Microphone volume"));
            auto *slider = guest.program.window().findChild<QSlider *>();
            QCOMPARE(slider->value(), before);
            QTRY_VERIFY(slider->parentWidget()->contentsRect().contains(slider->geometry()));
            slider->setValue(0);
            QVERIFY(guest.program.user.press(button));
            QTRY_VERIFY(guest.program.user.find("Microphone volume"));
            QTRY_VERIFY(!guest.isLit("Microphone volume"));
            QCOMPARE(gain(), expected);
        }
    }
};

PALVANT_SUITE(ConferenceViewTest)
#include "ConferenceViewTest.moc"
