#include "platform/media/PictureReader.h"

namespace palvant::media {

// Pixels to a byte: an empty page in black and white comes near it, and nothing gets beyond.
static constexpr qint64 densest = 10'000;

// What one picture may take while it is decoded. Only a JPEG needs no more than what is shown of it.
static constexpr int megabytes = 256;
static constexpr qint64 largest = qint64(megabytes) * 1024 * 1024 / 4;

// A progressive JPEG is held whole, with up to six bytes for a pixel. Its library looks for its limit in the
// environment, which can be changed only before there are other threads: at the program's start.
[[maybe_unused]] static const bool isLimited = (QImageReader::setAllocationLimit(megabytes),
                                                qputenv("JPEGMEM", QByteArray::number(2 * megabytes) + 'M'));

PictureReader::PictureReader(const QByteArray &file) {
    m_buffer.setData(file);
    m_buffer.open(QBuffer::ReadOnly);
    m_reader.setAutoDetectImageFormat(false);
    for (const char *format : {"png", "jpeg", "gif"}) {
        m_buffer.seek(0);
        m_reader.setDevice(&m_buffer); // it forgets the format before
        m_reader.setFormat(format);
        if (!m_reader.canRead())
            continue;
        const QSize size = m_reader.size();
        const qint64 pixels = qint64(size.width()) * size.height();
        const bool fits = pixels <= largest || m_reader.format() == "jpeg";
        if (!size.isEmpty() && fits && pixels / densest <= file.size())
            m_size = size;
        return;
    }
}

QImage PictureReader::read(QSize scaled, const QRect &part) {
    if (scaled != m_size)
        m_reader.setScaledSize(scaled);
    if (part != QRect({}, scaled))
        m_reader.setScaledClipRect(part);
    return m_reader.read();
}

} // namespace palvant::media
