#include "modules/ShareGuest.h"
#include "modules/share/views/DesktopImage.h"
#include "modules/share/views/ShareDesktopView.h"
#include "modules/share/views/ShareStreamDesktopView.h"
#include "platform/media/Devices.h"
#include "platform/media/VideoDisplay.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/ZoomArea.h"
#include "support/Film.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::share;
using room::Area;
using room::Room;

namespace {

QByteArray png(QSize size, QColor color) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(color);
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

QString notice(const QWidget &view) {
    const auto *line = view.findChild<Label *>();
    return line->isVisible() ? line->text() : QString();
}

void shareDesktop(Room &room, const QString &type) {
    room.usersList.add({.id = "anna", .name = "Anna"});
    room.share.add({.type = type, .id = "d", .userId = "anna"});
    QTRY_VERIFY(PVAPI::shareGetShareAreaById("d"));
}

void setDesktop(Room &room, const QString &status) {
    room.usersList.change("anna", [&](room::Person &anna) { anna.desktop = status; });
}

} // namespace

// Another participant's desktop, on the phone.
class DesktopViewTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QVERIFY(test::installTexts());
        media::Devices::instance().use(media::Devices::Kind::Test);
    }

    void showsThePictureOrSaysWhyNot() {
        Room room;
        test::ShareGuest guest(room);
        shareDesktop(room, Area::DESKTOP);
        const auto area = guest.area<DesktopShareArea>("d");
        ShareDesktopView view(area);
        view.resize(600, 400);
        view.show();
        QCOMPARE(notice(view), "Nobody is sharing this desktop");
        room.forget();
        setDesktop(room, "on");
        QVERIFY(room.waitFor("share.requestFullImage"));
        QCOMPARE(notice(view), "");

        // Parts that come before the whole picture cause no second request. The position of the mouse comes
        // first, too, and is used as soon as there is a picture.
        room.call("share", "setMouse", {"anna", 60, 30});
        room.share.changeDesktop("anna", {{{0, 0}, png({10, 10}, Qt::red)}});
        room.share.showDesktop("anna", {300, 200}, png({300, 200}, Qt::blue));
        const auto &image = *view.findChild<DesktopImage *>();
        const auto color = [&](QPoint place) { return view.grab().toImage().pixelColor(place); };
        QTRY_COMPARE(color({590, 390}), QColor(Qt::blue));
        QCOMPARE(image.size(), QSize(600, 400));
        const auto &pointer = *image.findChild<ImageEX *>();
        QCOMPARE(pointer.pos(), QPoint(120, 60));
        room.share.changeDesktop("anna", {{{150, 100}, png({20, 20}, Qt::green)}});
        QTRY_COMPARE(color({320, 220}), QColor(Qt::green));
        QCOMPARE(color({280, 180}), QColor(Qt::blue));
        QCOMPARE(room.commands().count("share.requestFullImage"), 1);

        // Another view of the area shows the desktop at once, in the size that was chosen.
        area->fit = false;
        QCOMPARE(pointer.pos(), QPoint(60, 30));
        ShareDesktopView again(area);
        again.resize(600, 400);
        again.show();
        QCOMPARE(again.findChild<DesktopImage *>()->size(), QSize(300, 200));
        QCOMPARE(again.grab().toImage().pixelColor(310, 210), QColor(Qt::green));

        room.call("share", "suspendDesktopTranslation", {"d", true});
        QTRY_COMPARE(notice(view), "Sharing is paused");
        room.call("share", "suspendDesktopTranslation", {"d", false});
        QTRY_COMPARE(notice(view), "");
        setDesktop(room, "off");
        QTRY_COMPARE(notice(view), "Nobody is sharing this desktop");
        QCOMPARE(room.commands().count("share.requestFullImage"), 1);

        setDesktop(room, "on");
        QTRY_COMPARE(notice(view), "");
        room.usersList.remove("anna");
        QTRY_COMPARE(notice(view), "Nobody is sharing this desktop");
        QCOMPARE(area->label(), "Anna - Desktop");
    }

    void aDoubleTapShowsThePlaceThatWasTapped() {
        Room room;
        test::ShareGuest guest(room);
        shareDesktop(room, Area::DESKTOP);
        setDesktop(room, "on");
        ShareDesktopView view(guest.area<DesktopShareArea>("d"));
        view.resize(600, 400);
        view.show();
        room.share.showDesktop("anna", {1200, 800}, png({1200, 800}, Qt::blue));
        const auto &image = *view.findChild<DesktopImage *>();
        QTRY_COMPARE(image.geometry(), QRect(0, 0, 600, 400));
        emit view.findChild<ZoomArea *>()->doubleTapped({590, 390});
        QTRY_COMPARE(image.size(), QSize(1200, 800));
        QVERIFY(view.rect().contains(image.pos() + QPoint(1180, 780)));
    }

    void twoTabsShowTheSameDesktop() {
        Room room;
        test::ShareGuest guest(room);
        shareDesktop(room, Area::DESKTOP);
        room.share.add({.type = Area::DESKTOP, .id = "e", .userId = "anna"});
        setDesktop(room, "on");
        QTRY_VERIFY(guest.area<DesktopShareArea>("e"));
        room.share.showDesktop("anna", {30, 20}, png({30, 20}, Qt::blue));
        room.call("share", "setMouse", {"anna", 6, 3});
        for (const char *id : {"d", "e"}) {
            const auto area = guest.area<DesktopShareArea>(id);
            QTRY_COMPARE(area->picture.image().size(), QSize(30, 20));
            QTRY_COMPARE(area->mouseCoords(), QPoint(6, 3));
        }

        // Positions that can't be on any screen are ignored.
        constexpr int far = std::numeric_limits<int>::max();
        room.share.changeDesktop("anna", {{{far, 0}, png({10, 10}, Qt::red)}});
        room.call("share", "setMouse", {"anna", far, far});
        room.share.changeDesktop("anna", {{{0, 0}, png({1, 1}, Qt::green)}});
        const auto area = guest.area<DesktopShareArea>("d");
        QTRY_COMPARE(area->picture.image().pixelColor(0, 0), QColor(Qt::green));
        QCOMPARE(area->mouseCoords(), QPoint(6, 3));
    }

    void ownDesktopIsShownOnDemand() {
        Room room;
        test::ShareGuest guest(room);
        const QString own = ModelsFacade::getOwnUserId();
        room.usersList.change(own, [](room::Person &person) { person.desktop = "on"; });
        room.share.add({.type = Area::DESKTOP, .id = "d", .userId = own});
        QTRY_VERIFY(PVAPI::shareGetShareAreaById("d"));
        const auto area = guest.area<DesktopShareArea>("d");
        QTRY_VERIFY(area->translating);
        ShareDesktopView view(area);
        view.show();
        QCOMPARE(notice(view), "You are sharing your desktop");
        area->isBackTranslation = true;
        QCOMPARE(notice(view), "");
    }

    void goesOnWithTheStream() {
        Room room;
        test::ShareGuest guest(room);
        shareDesktop(room, Area::STREAM_DESKTOP);
        setDesktop(room, "on");
        const auto area = guest.area<StreamDesktopShareArea>("d");
        QTRY_VERIFY(area->translating);
        const QTemporaryDir directory;
        const QList<rtmp::Message> film = test::makeFilm(
            directory.filePath("f"), "-f lavfi -i color=red:size=320x200:rate=10:duration=1 -c:v libx264");
        const auto send = [&] {
            for (const rtmp::Message &message : film)
                room.streams.send("dsk_anna", message);
        };
        auto view = std::make_unique<ShareStreamDesktopView>(area);
        view->resize(640, 400);
        view->show();
        QTRY_COMPARE(room.streams.plays(), QStringList{"dsk_anna"});
        send();
        auto *video = view->findChild<media::VideoDisplay *>();
        QTRY_COMPARE(video->frame().size(), QSize(320, 200));
        QCOMPARE(video->size(), QSize(640, 400));

        room.call("share", "suspendDesktopTranslation", {"d", true});
        QTRY_COMPARE(notice(*view), "Sharing is paused");
        QVERIFY(video->frame().isNull());
        view = nullptr;
        room.call("share", "suspendDesktopTranslation", {"d", false});
        QTRY_VERIFY(!area->isSuspend);
        view = std::make_unique<ShareStreamDesktopView>(area);
        view->show();
        QTRY_COMPARE(room.streams.players("dsk_anna"), 1u);
        send();
        QTRY_COMPARE(view->findChild<media::VideoDisplay *>()->frame().size(), QSize(320, 200));
        QCOMPARE(room.streams.plays().size(), 1);

        // While the view can't be seen, the stream isn't played.
        view->hide();
        QTRY_VERIFY(view->findChild<media::VideoDisplay *>()->frame().isNull());
        QTRY_COMPARE(room.streams.players("dsk_anna"), 0u);
        view->show();
        QTRY_COMPARE(room.streams.players("dsk_anna"), 1u);
        send();
        QTRY_COMPARE(view->findChild<media::VideoDisplay *>()->frame().size(), QSize(320, 200));

        room.call("share", "setDesktopTranslationUser", {"d", ""});
        QTRY_VERIFY(!area->netStream());
        QTRY_COMPARE(room.streams.players("dsk_anna"), 0u);
    }
};

PALVANT_SUITE(DesktopViewTest)
#include "DesktopViewTest.moc"
