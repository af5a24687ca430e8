#include "platform/media/VideoDisplay.h"

#include "platform/media/Camera.h"
#include "platform/media/Player.h"

namespace palvant::media {

VideoDisplay::VideoDisplay(QWidget *parent) : QWidget(parent) {}

void VideoDisplay::attach(Camera *camera) {
    detach();
    if (!camera)
        return;
    m_source = camera;
    connect(camera, &Camera::frameTaken, this, &VideoDisplay::take);
    m_use = camera->open();
}

void VideoDisplay::attach(Player *player) {
    detach();
    if (!player)
        return;
    m_source = player;
    connect(player, &Player::frameDue, this, &VideoDisplay::take);
    take(player->frame());
}

void VideoDisplay::detach() {
    if (m_source)
        m_source->disconnect(this);
    m_source = nullptr;
    m_use = nullptr;
    take({});
}

void VideoDisplay::take(const Frame &frame) {
    const bool resized = frame.size() != m_frame.size();
    m_frame = frame;
    update();
    if (resized)
        emit frameSizeChanged(frame.size());
}

void VideoDisplay::paintEvent(QPaintEvent *) {
    if (m_frame.isNull())
        return;
    QRect place({}, m_frame.size().scaled(size(), Qt::KeepAspectRatio));
    place.moveCenter(rect().center());
    const double ratio = devicePixelRatioF();
    QPainter(this).drawImage(place, m_frame.image(place.size() * ratio));
}

} // namespace palvant::media
