#include "mobile/share/ShareStreamDesktopMobileView.h"

#include "platform/media/VideoDisplay.h"

namespace palvant::mobile {

ShareStreamDesktopMobileView::ShareStreamDesktopMobileView(
    const std::shared_ptr<share::StreamDesktopShareArea> &area, QWidget *parent)
    : ShareStreamDesktopMobileView(area, new media::VideoDisplay, parent) {}

ShareStreamDesktopMobileView::ShareStreamDesktopMobileView(
    const std::shared_ptr<share::StreamDesktopShareArea> &area, media::VideoDisplay *video, QWidget *parent)
    : DesktopMobileView(area, video, parent), m_area(area), m_video(video) {
    connect(video, &media::VideoDisplay::frameSizeChanged, this, [this](QSize size) {
        if (size.isEmpty())
            return; // it comes again
        m_area->imgWidth = size.width();
        m_area->imgHeight = size.height();
    });
    setInfoText();
}

ShareStreamDesktopMobileView::~ShareStreamDesktopMobileView() {
    stop();
}

void ShareStreamDesktopMobileView::showDesktop(bool shown) {
    shown ? start() : stop();
}

// The stream stays with the area: who comes back to it goes on.
void ShareStreamDesktopMobileView::start() {
    if (m_area->userId->isEmpty())
        return;
    if (!m_area->netStream())
        m_area->createNS();
    NetStreamExtended &stream = *m_area->netStream();
    const QString name = share::StreamDesktopShareArea::STREAM + m_area->userId;
    m_video->attach(&stream.player());
    if (stream.name() == name)
        return stream.resume();
    stream.name = name;
    stream.setBufferTime(0);
    stream.play(name);
}

void ShareStreamDesktopMobileView::stop() {
    m_video->detach();
    const auto stream = m_area->netStream();
    if (stream && !stream->name->isEmpty())
        stream->pause();
}

} // namespace palvant::mobile
