#pragma once

#include <QBuffer>
#include <QImageReader>

namespace palvant::media {

// A picture file from outside: PNG, JPEG or GIF, of which the first frame counts.
class PictureReader {
public:
    explicit PictureReader(const QByteArray &file);

    // Of the file's own pixels; empty for any other file, for one that claims more than its length can hold,
    // and for one that is too large to be decoded.
    QSize size() const { return m_size; }

    // The part that is asked for of the picture scaled to this size. Once; null when the file is damaged.
    QImage read(QSize scaled, const QRect &part);
    QImage read() { return m_size.isEmpty() ? QImage() : m_reader.read(); }

private:
    QBuffer m_buffer;
    QImageReader m_reader;
    QSize m_size;
};

} // namespace palvant::media
