#include "platform/media/VideoDisplay.h"

#include "platform/media/Camera.h"

namespace palvant::media {

VideoDisplay::VideoDisplay(QWidget *parent) : QWidget(parent) {}

void VideoDisplay::attach(Camera *camera, bool isMirrored) {
    detach();
    m_isMirrored = isMirrored;
    if (!camera)
        return;
    m_source = camera;
    connect(camera, &Camera::frameTaken, this, &VideoDisplay::showFrame);
    m_use = camera->open();
}

void VideoDisplay::attach(Playback *playback) {
    detach();
    if (!playback)
        return;
    m_source = playback;
    m_playback = playback;
    connect(playback, &Playback::frameDue, this, &VideoDisplay::showFrame);
    showFrame(playback->frame());
}

void VideoDisplay::detach() {
    if (m_source)
        m_source->disconnect(this);
    if (m_playback)
        m_playback->setImageSize({});
    m_source = nullptr;
    m_playback = nullptr;
    m_use = nullptr;
    m_isMirrored = false;
    showFrame({});
}

void VideoDisplay::showFrame(const Frame &frame) {
    const bool resized = frame.size() != m_frame.size();
    m_frame = frame;
    cover();
    update();
    if (resized)
        emit frameSizeChanged(frame.size());
}

// The size of the picture on the screen, in pixels of the screen.
QSize VideoDisplay::inside() const {
    return m_frame.size().scaled(size() * devicePixelRatioF(), Qt::KeepAspectRatio);
}

// If the picture fills the whole widget, Qt needn't paint what lies behind it.
void VideoDisplay::cover() {
    setAttribute(Qt::WA_OpaquePaintEvent, !m_frame.isNull() && inside() == size() * devicePixelRatioF());
}

void VideoDisplay::resizeEvent(QResizeEvent *) {
    cover();
}

void VideoDisplay::hideEvent(QHideEvent *) {
    if (m_playback)
        m_playback->setImageSize({}); // nobody sees the pictures
}

void VideoDisplay::paintEvent(QPaintEvent *) {
    if (m_frame.isNull())
        return;
    const double ratio = devicePixelRatioF();
    const QSize inside = this->inside();
    if (inside.isEmpty())
        return;
    if (m_playback)
        m_playback->setImageSize(inside);
    m_frame.prepare(inside);
    QRectF place({}, QSizeF(inside) / ratio);
    place.moveCenter(QRectF(rect()).center());
    place.moveTopLeft((place.topLeft() * ratio).toPoint() / ratio); // on whole pixels
    QPainter painter(this);
    if (m_isMirrored) {
        painter.translate(2 * place.center().x(), 0);
        painter.scale(-1, 1);
    }
    painter.drawImage(place, m_frame.image(inside));
}

} // namespace palvant::media
