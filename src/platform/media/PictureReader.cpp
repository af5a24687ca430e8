#include "platform/media/PictureReader.h"

namespace palvant::media {

// No file has more pixels for each of its bytes. An empty page in black and white comes near this number.
static constexpr qint64 densest = 10'000;

// So much memory may be used to decode a picture. Larger pictures are refused, except JPEGs: they only need
// memory for the part that is shown.
static constexpr int megabytes = 256;
static constexpr qint64 largest = qint64(megabytes) * 1024 * 1024 / 4;

// A progressive JPEG needs memory for the whole picture, up to six bytes for a pixel. The JPEG library reads
// its limit from the environment. This can be changed only before there are other threads, so it happens
// here, when the program starts.
[[maybe_unused]] static const bool isLimited = (QImageReader::setAllocationLimit(megabytes),
                                                qputenv("JPEGMEM", QByteArray::number(2 * megabytes) + 'M'));

PictureReader::PictureReader(const QByteArray &file) {
    m_buffer.setData(file);
    m_buffer.open(QBuffer::ReadOnly);
    m_reader.setAutoDetectImageFormat(false);
    for (const char *format : {"png", "jpeg", "gif"}) {
        m_buffer.seek(0);
        m_reader.setDevice(&m_buffer); // also clears the format that was tried before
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
