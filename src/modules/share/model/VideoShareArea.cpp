#include "modules/share/model/VideoShareArea.h"

#include "core/PlayerType.h"

namespace palvant::share {

VideoShareArea::VideoShareArea() : AbstractShareArea(ShareAreaTypes::VIDEO) {
    connect(&m_video, &resources::ResourceWatch::changed, this, [this] { name = m_video.resource()->name; });
}

void VideoShareArea::changed(const QString &field) {
    AbstractShareArea::changed(field);
    if (field == resource.name())
        m_video.watch(resource);
    else if (field == isPlaying.name() && isPlaying)
        finished = false;
}

void VideoShareArea::setOffset(int milliseconds) {
    m_roomOffset = milliseconds;
    offsetTime = milliseconds;
}

void VideoShareArea::update(const AbstractShareArea &other) {
    AbstractShareArea::update(other);
    const auto &video = static_cast<const VideoShareArea &>(other);
    isPlaying = video.isPlaying;
    if (PlayerType::isReplay()) // a replay can jump back to before the end of the video
        finished = false;
    // The server may send again what is known already.
    if (video.m_roomOffset != m_roomOffset)
        setOffset(video.m_roomOffset);
}

void VideoShareArea::write(ParamsReader &out) const {
    AbstractShareArea::write(out);
    out.write(resource);
    out.write(width);
    out.write(height);
    out.write(duration);
    out.write(isPlaying);
    out.write(offsetTime);
}

void VideoShareArea::read(ParamsReader &in) {
    AbstractShareArea::read(in);
    in.read(resource);
    in.read(width);
    in.read(height);
    in.read(duration);
    in.read(isPlaying);
    setOffset(in.readInt());
}

} // namespace palvant::share
