#include "modules/share/views/DesktopImage.h"

namespace palvant::share {

DesktopImage::DesktopImage(std::shared_ptr<DesktopShareArea> area, QWidget *parent)
    : QWidget(parent), m_area(std::move(area)) {
    connect(&m_area->picture, &media::TiledPicture::changed, this, &DesktopImage::repaintPart);
}

// Repaints only the part that has changed, and one pixel around it, since scaling mixes neighbouring pixels.
void DesktopImage::repaintPart(const QRect &changed) {
    const QImage &image = m_area->picture.image();
    if (image.isNull())
        return update();
    const double scaleX = double(width()) / image.width(), scaleY = double(height()) / image.height();
    const QRectF place(changed.x() * scaleX, changed.y() * scaleY, changed.width() * scaleX,
                       changed.height() * scaleY);
    update(place.adjusted(-1, -1, 1, 1).toAlignedRect());
}

void DesktopImage::paintEvent(QPaintEvent *event) {
    const QImage &image = m_area->picture.image();
    if (image.isNull())
        return;
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    const double scaleX = double(image.width()) / width(), scaleY = double(image.height()) / height();
    for (const QRect &part : event->region())
        painter.drawImage(
            QRectF(part), image,
            QRectF(part.x() * scaleX, part.y() * scaleY, part.width() * scaleX, part.height() * scaleY));
}

} // namespace palvant::share
