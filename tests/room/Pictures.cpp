#include "room/Pictures.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QPainterPath>

namespace palvant::room {

namespace {

// Draws a picture and returns it as a PNG file. For the drawing function, each picture is a hundred units
// wide.
QByteArray drawn(const QSize &size, const std::function<void(QPainter &)> &draw) {
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.scale(size.width() / 100.0, size.width() / 100.0);
    draw(painter);
    painter.end();
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

} // namespace

QByteArray badge(const QString &colour) {
    return drawn({32, 32}, [&](QPainter &painter) {
        painter.setBrush(QColor(colour));
        QPolygonF star;
        for (int i = 0; i < 10; ++i) {
            const double radius = i % 2 == 0 ? 48 : 21;
            const double angle = M_PI * (i / 5.0 - 0.5);
            star << QPointF(50 + radius * std::cos(angle), 52 + radius * std::sin(angle));
        }
        painter.drawPolygon(star);
    });
}

// A head in front of a plain wall. The number decides the colours of hair, skin and shirt.
QByteArray portrait(int number) {
    static constexpr const char *WALLS[] = {"#8fb8c9", "#d9b98c", "#a9c49a", "#c7a6bf", "#9fa8c9", "#cfc59a"};
    static constexpr const char *SKINS[] = {"#f0c9a4", "#c98f62", "#e8b98f", "#8d5b3c", "#f3d2b3", "#d9a577"};
    static constexpr const char *HAIRS[] = {"#3b2a20", "#c98b3a", "#151515", "#262019", "#8a8a8a", "#7a3b1e"};
    static constexpr const char *SHIRTS[] = {"#2f5d7c", "#7c3f2f", "#3f6b45",
                                             "#54407a", "#333d4d", "#a0522d"};
    const auto pick = [number](const auto &colours) { return QColor(colours[number % std::size(colours)]); };
    const bool isLong = number % 2 == 0;
    return drawn({256, 256}, [&](QPainter &painter) {
        painter.fillRect(0, 0, 100, 100, pick(WALLS));
        painter.setBrush(pick(HAIRS));
        if (isLong)
            painter.drawRoundedRect(QRectF(26, 20, 48, 58), 22, 22);
        painter.setBrush(pick(SHIRTS));
        painter.drawRoundedRect(QRectF(12, 74, 76, 50), 24, 24);
        painter.setBrush(pick(SKINS).darker(108));
        painter.drawRoundedRect(QRectF(42, 58, 16, 22), 7, 7);
        painter.setBrush(pick(SKINS));
        painter.drawEllipse(QRectF(31, 22, 38, 46));

        QPainterPath hair;
        hair.addEllipse(QRectF(28, 15, 44, 44));
        QPainterPath face;
        face.addEllipse(isLong ? QRectF(30, 32, 46, 50) : QRectF(24, 33, 52, 50));
        painter.setBrush(pick(HAIRS));
        painter.drawPath(hair - face);

        painter.setBrush(QColor("#2b2320"));
        painter.drawEllipse(QPointF(43, 45), 1.9, 2.3);
        painter.drawEllipse(QPointF(57, 45), 1.9, 2.3);
        painter.setBrush(Qt::NoBrush);
        painter.setPen(QPen(pick(SKINS).darker(170), 1.6, Qt::SolidLine, Qt::RoundCap));
        painter.drawArc(QRectF(43, 50, 14, 9), 200 * 16, 140 * 16);
    });
}

// A heading, a few lines, and as many columns as the number says.
QByteArray slide(int number) {
    return drawn({1280, 720}, [&](QPainter &painter) {
        painter.fillRect(0, 0, 100, 57, QColor("#fbfaf7"));
        painter.fillRect(QRectF(6, 6, 46, 4), QColor("#2f5d7c"));
        for (int line = 0; line < 5; ++line)
            painter.fillRect(QRectF(6, 16 + line * 5, line % 2 == 0 ? 34 : 28, 1.4), QColor("#a9a6a0"));
        for (int column = 0; column < number; ++column) {
            const double height = 10 + (column * 7 + number * 3) % 24;
            painter.fillRect(QRectF(50 + column * 8, 48 - height, 6, height), QColor("#c9792f"));
        }
    });
}

} // namespace palvant::room
