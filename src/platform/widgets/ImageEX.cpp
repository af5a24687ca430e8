#include "platform/widgets/ImageEX.h"

#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"

namespace palvant {

ImageEX::ImageEX(const QString &styleName, QWidget *parent) : QWidget(parent) {
    setStyleName(styleName);
}

void ImageEX::setStyleName(const QString &name) {
    if (std::exchange(m_styleName, name) != name)
        setSource(styleOf(name).imageSource);
}

void ImageEX::setSource(const QString &picture) {
    m_source = picture;
    m_pixmap = {};
    updateGeometry();
    update();
}

void ImageEX::setSource(const QPixmap &picture) {
    m_source.clear();
    m_pixmap = picture;
    updateGeometry();
    update();
}

QSize ImageEX::sizeHint() const {
    if (!m_pixmap.isNull())
        return m_pixmap.deviceIndependentSize().toSize();
    const QSize own = m_source.isEmpty() ? QSize() : pictureSize(m_source);
    return own.width() > own.height() ? QSize(dp(own.width()), dp(own.height()))
                                      : QSize(dp(theme::icon), dp(theme::icon));
}

void ImageEX::setOpacity(double opacity) {
    m_opacity = opacity;
    update();
}

void ImageEX::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setOpacity(m_opacity * (isEnabled() ? 1 : theme::disabledOpacity));
    if (m_pixmap.isNull()) {
        painter.drawPixmap(0, 0, picture(m_source, styleOf(m_styleName).color, size(), devicePixelRatioF()));
        return;
    }
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    const QSize fitted = m_pixmap.size().scaled(size(), Qt::KeepAspectRatio);
    painter.drawPixmap(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, fitted, rect()), m_pixmap);
}

} // namespace palvant
