#include "modules/share/views/ShareDesktopView.h"

#include "modules/share/ShareFacade.h"
#include "modules/share/views/DesktopImage.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"
#include "platform/widgets/ZoomArea.h"

namespace palvant::share {

static constexpr int glide = 500; // the next position of the mouse comes after this time, in milliseconds

// The cursor has a dark edge, so that it can be seen on any colour.
static QPixmap cursorPicture(QSize size, double ratio) {
    const Style &style = styleOf("cursorShareAreaIco");
    const QPixmap edge = picture(style.imageSource, theme::background, size, ratio);
    QPixmap result(size * ratio);
    result.setDevicePixelRatio(ratio);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    for (const QPoint &place : {QPoint(-1, 0), QPoint(1, 0), QPoint(0, -1), QPoint(0, 1)})
        painter.drawPixmap(place, edge);
    painter.drawPixmap(0, 0, picture(style.imageSource, style.color, size, ratio));
    return result;
}

ShareDesktopView::ShareDesktopView(const std::shared_ptr<DesktopShareArea> &area, QWidget *parent)
    : ShareDesktopView(area, new DesktopImage(area), parent) {}

ShareDesktopView::ShareDesktopView(const std::shared_ptr<DesktopShareArea> &area, DesktopImage *image,
                                   QWidget *parent)
    : DesktopView(area, image, parent), m_image(image), m_cursor(new ImageEX("cursorShareAreaIco", image)),
      m_glide(new QPropertyAnimation(m_cursor, "pos", this)) {
    m_cursor->resize(dp(theme::icon), dp(theme::icon));
    m_cursor->setSource(cursorPicture(m_cursor->size(), devicePixelRatioF()));
    m_glide->setDuration(glide);
    connect(surface, &ZoomArea::placed, this, [this] {
        m_glide->stop();
        m_cursor->move(cursorPlace());
    });
    setInfoText();
}

// When the desktop is shown first and no picture has come, the server is asked for one.
void ShareDesktopView::showDesktop(bool shown) {
    if (!shown || area->imageLoaded || area->imageRequested)
        return;
    area->imageRequested = true;
    PVAPI::shareRequestFullImage(area->userId);
}

void ShareDesktopView::follow(const QString &field) {
    DesktopView::follow(field);
    if (field == area->mouseCoords.name())
        moveCursor();
}

void ShareDesktopView::moveCursor() {
    m_glide->stop();
    m_glide->setStartValue(m_cursor->pos());
    m_glide->setEndValue(cursorPlace());
    m_glide->start();
}

QPoint ShareDesktopView::cursorPlace() const {
    const double scale = area->imgHeight > 0 ? double(m_image->height()) / area->imgHeight : 1;
    return (QPointF(area->mouseCoords) * scale).toPoint();
}

} // namespace palvant::share
