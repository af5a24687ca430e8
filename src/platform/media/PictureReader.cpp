#include "platform/media/PictureReader.h"

namespace palvant::media {

// No compression of the three gets further than a few thousand pixels to a byte.
static constexpr qint64 densest = 4096;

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
        if (!size.isEmpty() && qint64(size.width()) * size.height() / densest <= file.size())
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
