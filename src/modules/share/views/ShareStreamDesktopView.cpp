#include "modules/share/views/ShareStreamDesktopView.h"

#include "core/PlayerType.h"
#include "platform/media/VideoDisplay.h"
#include "platform/widgets/ZoomArea.h"

namespace palvant::share {

ShareStreamDesktopView::ShareStreamDesktopView(const std::shared_ptr<StreamDesktopShareArea> &area,
                                               QWidget *parent)
    : ShareStreamDesktopView(area, new media::VideoDisplay, parent) {}

ShareStreamDesktopView::ShareStreamDesktopView(const std::shared_ptr<StreamDesktopShareArea> &area,
                                               media::VideoDisplay *video, QWidget *parent)
    : DesktopView(area, video, parent), m_area(area), m_video(video) {
    surface->setEnlarging(PlayerType::isMobile());
    connect(video, &media::VideoDisplay::frameSizeChanged, this, [this](QSize size) {
        if (size.isEmpty())
            return; // there is no picture now; the size stays until the next one
        m_area->imgWidth = size.width();
        m_area->imgHeight = size.height();
    });
    connect(&m_visibility, &Visibility::changed, this, [this] { showDesktop(isDesktopShown()); });
    setInfoText();
}

ShareStreamDesktopView::~ShareStreamDesktopView() {
    stop();
}

void ShareStreamDesktopView::showDesktop(bool shown) {
    if (shown && m_visibility.isSeen())
        start();
    else
        stop();
}

// The stream stays with the area, and goes on when a view shows the area again.
void ShareStreamDesktopView::start() {
    if (m_area->userId->isEmpty())
        return;
    if (!m_area->netStream())
        m_area->createNS();
    NetStreamExtended &stream = *m_area->netStream();
    const QString name = StreamDesktopShareArea::STREAM + m_area->userId;
    m_video->attach(&stream.playback());
    if (stream.name() == name)
        return stream.resume();
    stream.name = name;
    stream.setBufferTime(0);
    stream.play(name);
}

void ShareStreamDesktopView::stop() {
    m_video->detach();
    const auto stream = m_area->netStream();
    if (stream && !stream->name->isEmpty())
        stream->pause();
}

} // namespace palvant::share
