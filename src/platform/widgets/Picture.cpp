#include "platform/widgets/Picture.h"

#include "platform/widgets/Theme.h"

#include <QSvgRenderer>

namespace palvant {

static QByteArray read(const QString &name) {
    for (const char *folder : {":/assets/icons/", ":/assets/"}) {
        QFile file(folder + name + ".svg");
        if (file.open(QIODevice::ReadOnly))
            return file.readAll();
    }
    qWarning("no picture %s", qPrintable(name));
    return {};
}

QPixmap picture(const QString &name, const QColor &color, QSize size, double devicePixelRatio) {
    if (name.isEmpty() || size.isEmpty())
        return {};
    const QString key = QString("picture/%1/%2/%3x%4@%5")
                            .arg(name, color.name(QColor::HexArgb))
                            .arg(size.width())
                            .arg(size.height())
                            .arg(devicePixelRatio);
    QPixmap pixmap;
    if (QPixmapCache::find(key, &pixmap))
        return pixmap;

    QByteArray drawing = read(name);
    if (drawing.isEmpty())
        return {};
    drawing.replace("currentColor", color.name().toLatin1());
    drawing.replace("accentColor", theme::accent.name().toLatin1());
    drawing.replace("backgroundColor", theme::raised.name().toLatin1());
    QSvgRenderer renderer(drawing);
    renderer.setAspectRatioMode(Qt::KeepAspectRatio);

    pixmap = QPixmap(size * devicePixelRatio);
    pixmap.setDevicePixelRatio(devicePixelRatio);
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    painter.setOpacity(color.alphaF());
    renderer.render(&painter, QRectF(QPointF(), QSizeF(size)));
    painter.end();
    QPixmapCache::insert(key, pixmap);
    return pixmap;
}

QSize pictureSize(const QString &name) {
    return QSvgRenderer(read(name)).defaultSize();
}

} // namespace palvant
