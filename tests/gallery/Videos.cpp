/*
 * Shows shared videos and desktops on a stage that holds the modules and a camera. A picture
 * prepares an area, gives its view to the stage and then feeds in an image, so that nothing
 * depends on a real film or another computer. Frames that are sent as signals must come after the
 * view exists, as a signal reaches only those already connected. Where an image or a position
 * arrives later, the code handles events until it is there or five seconds have passed.
 */
#include "gallery/Gallery.h"
#include "mobile/share/MobileAreaViewFactory.h"
#include "mobile/share/VideoSimpleView.h"
#include "modules/Modules.h"
#include "modules/share/model/VideoShareArea.h"
#include "modules/share/views/LocalFilesVideoPlayer.h"
#include "modules/share/views/ShareDesktopView.h"
#include "modules/share/views/UniversalVideoView.h"
#include "platform/media/Camera.h"
#include "platform/media/Devices.h"
#include "platform/widgets/ScrubBar.h"
#include "support/Clip.h"

using namespace palvant;
using namespace palvant::share;
using userslist::UserVO;

namespace {

// A room for one view.
class Stage : public QWidget {
public:
    Stage() {
        media::Devices::instance().use(media::Devices::Kind::Test);
        modules.personalData.model()->userId = "own";
        // The shared desktops name this user by id, so her desktop counts as on.
        const auto anna = std::make_shared<UserVO>();
        anna->id = "anna";
        anna->desktopStatus = UserVO::ON;
        modules.usersList.model()->updateUsers({anna});
        new QVBoxLayout(this);
        layout()->setContentsMargins(0, 0, 0, 0);
    }

    // The layout makes the view a child of the stage. Returning the stage lets a picture end with
    // this call.
    template<class View>
    Stage *with(View *view) {
        layout()->addWidget(view);
        return this;
    }

    // Shares a link to a video. Such a link is a resource.
    std::shared_ptr<ExternalVideoShareArea> link(const QString &address) {
        // The area keeps only the id, so the resource must be in the model before a view looks it
        // up. The id is fixed: one stage holds one link.
        const auto resource = std::make_shared<resources::ResourceVO>();
        resource->id = "link";
        resource->path = address;
        modules.resources.model()->addResources({resource});
        const auto area = std::make_shared<ExternalVideoShareArea>();
        area->resourceId = "link";
        return area;
    }

    Modules modules;
    media::Camera camera;
};

// A picture that can be a desktop or a moment of a film.
QImage landscape(QSize size) {
    // The colour jumps between 0.6 and 0.61 of the height, which makes a horizon. At 1280 by 720
    // that is at about 432; the sun is at 896, 324 with a radius of 50, so it stays above it.
    QImage image(size, QImage::Format_RGB32);
    QPainter painter(&image);
    QLinearGradient sky(0, 0, 0, size.height());
    sky.setColorAt(0, "#234a6d");
    sky.setColorAt(0.6, "#e7a977");
    sky.setColorAt(0.61, "#24402f");
    sky.setColorAt(1, "#101d16");
    painter.fillRect(image.rect(), sky);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor("#ffe3b0"));
    painter.drawEllipse(QPointF(size.width() * 0.7, size.height() * 0.45), size.height() * 0.07,
                        size.height() * 0.07);
    return image;
}

// Draws a desktop with an open document, packs it as a frame and gives it to the area, as if it
// had come from a sharing participant.
std::shared_ptr<DesktopShareArea> desktop(const QString &userId) {
    const auto area = std::make_shared<DesktopShareArea>();
    area->userId = userId;
    QImage image = landscape({1280, 800});
    QPainter painter(&image);
    painter.fillRect(120, 80, 900, 600, QColor("#f7f7f4"));
    painter.setPen(QColor("#333333"));
    painter.setFont(QFont("Inter", 22));
    // The last line sits at 140 + 11 * 44 = 624, still inside the white sheet, which ends at 680.
    for (int line = 0; line < 12; ++line)
        painter.drawText(160, 140 + line * 44, QString("%1  Budget of the next quarter").arg(line + 1));
    painter.end();
    QByteArray frame;
    QBuffer file(&frame);
    file.open(QBuffer::WriteOnly);
    // The frame starts with three 32-bit numbers, and the PNG follows in the same buffer. The
    // stream writes straight to the buffer, so the header is in place before the image is saved.
    QDataStream(&file) << qint32(-1) << qint32(image.width()) << qint32(image.height());
    image.save(&file, "PNG");
    area->showFrame(frame);
    // The image isn't ready when showFrame() returns. After five seconds the area is returned even
    // without it.
    for (QDeadlineTimer patience(5000); area->picture.image().isNull() && !patience.hasExpired();)
        QCoreApplication::processEvents();
    return area;
}

} // namespace

PICTURE(uploadedVideo) {
    auto *stage = new Stage;
    const auto area = std::make_shared<VideoShareArea>();
    area->width = 1280;
    area->height = 720;
    area->duration = 600;
    area->isPlaying = true;
    // The offset is in milliseconds and the duration in seconds: this is 1:07.5 of a film of ten
    // minutes.
    area->setOffset(67'500);
    stage->with(new mobile::VideoSimpleView(area));
    emit area->netStream()->playback().frameDue(media::Frame(landscape({1280, 720})));
    return stage;
}

PICTURE(uploadedSound) {
    const auto area = std::make_shared<VideoShareArea>();
    // 3725 seconds are 1:02:05, so the time needs hours. The area gets no width or height, as
    // there is nothing to see.
    area->duration = 3725;
    auto *stage = new Stage;
    return stage->with(new mobile::VideoSimpleView(area));
}

PICTURE(linkedFilm) {
    auto *stage = new Stage;
    auto *view = new UniversalVideoView(stage->link("http://127.0.0.1:1/film.mp4"));
    stage->with(view);
    // The stage's camera supplies the image in place of the address. The link must have led to
    // this player, or there is nothing to attach to.
    view->findChild<LocalFilesVideoPlayer *>()->attach(&stage->camera);
    emit stage->camera.frameTaken(media::Frame(landscape({1280, 720})));
    return stage;
}

PICTURE(vimeoClip) {
    // Must come before the view is made, so that the view gets the test clip.
    test::Clip::use();
    auto *stage = new Stage;
    const auto area = stage->link("https://vimeo.com/1084537");
    // The position is set first, so that the view opens in the middle of the clip.
    area->moveTo(42'000, 0);
    auto *view = new UniversalVideoView(area);
    stage->with(view);
    test::Clip::of(*view).picture = landscape({1280, 720});
    const auto *scrubBar = view->findChild<ScrubBar *>();
    // A time other than 0 shows that the position has reached the bar. The loop sleeps between
    // events.
    for (QDeadlineTimer patience(5000); scrubBar->time() == 0 && !patience.hasExpired();)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    return stage;
}

PICTURE(vimeoClipOnPhone) {
    auto *stage = new Stage;
    const auto area = stage->link("https://vimeo.com/1084537");
    // link() has added the resource under this id, so the lookup works only after it.
    return stage->with(mobile::MobileAreaViewFactory::getSimpleView(
        area, area->type, stage->modules.resources.model()->getResourceById("link")));
}

PICTURE(clipOnlyInBrowser) {
    auto *stage = new Stage;
    return stage->with(new UniversalVideoView(stage->link("http://imba.tv/1")));
}

PICTURE(clipUnreachable) {
    test::Clip::use();
    auto *stage = new Stage;
    auto *view = new UniversalVideoView(stage->link("https://vimeo.com/1084537"));
    stage->with(view);
    test::Clip::of(*view).loseService();
    return stage;
}

PICTURE(sharedDesktop) {
    auto *stage = new Stage;
    const auto area = desktop("anna");
    stage->with(new ShareDesktopView(area));
    // A point in the pixels of the shared image, here half of its width of 1280.
    area->mouseCoords = QPoint(640, 300);
    return stage;
}

PICTURE(pausedDesktop) {
    auto *stage = new Stage;
    const auto area = desktop("anna");
    // The frame is already there, so the view has an image to pause.
    area->isSuspend = true;
    return stage->with(new ShareDesktopView(area));
}

PICTURE(desktopOfNobody) {
    auto *stage = new Stage;
    // An area with neither a user nor a frame.
    return stage->with(new ShareDesktopView(std::make_shared<DesktopShareArea>()));
}
