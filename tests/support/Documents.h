#pragma once

#include <QBuffer>
#include <QColor>
#include <QPainter>
#include <QPdfWriter>
#include <QtEndian>

namespace palvant::test {

inline QByteArray pictureFile(const QSize &size, const QColor &color, const char *format = "png") {
    QImage image(size, QImage::Format_RGB32);
    image.fill(color);
    QBuffer file;
    image.save(&file, format);
    return file.data();
}

inline QByteArray number(qint32 value) {
    value = qToBigEndian(value);
    return {reinterpret_cast<const char *>(&value), sizeof value};
}

// One file with the pictures of all pages of a document.
inline QByteArray pack(const QList<QByteArray> &pictures) {
    QByteArray file = number(qint32(pictures.size()));
    for (const QByteArray &picture : pictures)
        file += number(qint32(picture.size())) + picture;
    return file;
}

// A PDF with a page for each colour. The right half of the page has that colour.
inline QByteArray pdf(const QList<QColor> &colors) {
    QBuffer file;
    file.open(QBuffer::WriteOnly);
    QPdfWriter writer(&file);
    writer.setPageSize(QPageSize(QSizeF(400, 300), QPageSize::Point));
    writer.setPageMargins({});
    QPainter painter(&writer);
    for (qsizetype i = 0; i < colors.size(); ++i) {
        if (i > 0)
            writer.newPage();
        painter.fillRect(QRectF(writer.width() / 2., 0, writer.width() / 2., writer.height()), colors[i]);
    }
    painter.end();
    return file.data();
}

} // namespace palvant::test
