#pragma once

#include <QBuffer>
#include <QImageReader>

namespace palvant::media {

// Reads a picture file that came from outside: a PNG, a JPEG or the first frame of a GIF.
class PictureReader {
public:
    explicit PictureReader(const QByteArray &file);

    // The size of the picture in pixels. Empty for any other file, for a file that is too short for the size
    // that it claims, and for a picture that would take too much memory or time.
    QSize size() const { return m_size; }

    // Scales the picture to this size and returns a part of it, or a null image if the file is damaged. Can
    // be called only once.
    QImage read(QSize scaled, const QRect &part);
    QImage read() { return m_size.isEmpty() ? QImage() : m_reader.read(); }

private:
    QBuffer m_buffer;
    QImageReader m_reader;
    QSize m_size;
};

} // namespace palvant::media
