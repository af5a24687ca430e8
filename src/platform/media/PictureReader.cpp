#include "platform/media/PictureReader.h"

#include <QtEndian>

namespace palvant::media {

// No file has more pixels for each of its bytes. An empty page in black and white comes near this number.
static constexpr qint64 densest = 10'000;

// So much memory may be used to decode a picture. Larger pictures are refused, except JPEGs: they only need
// memory for the part that is shown.
static constexpr int megabytes = 256;
static constexpr qint64 largest = qint64(megabytes) * 1024 * 1024 / 4;

// A progressive JPEG comes in about ten scans, and the decoder goes over the whole picture for each of them.
// So many pixels, all scans together, take it about a second.
static constexpr qint64 longest = qint64(1) << 32;

// A progressive JPEG needs memory for the whole picture, up to six bytes for a pixel. The JPEG library reads
// its limit from the environment. This can be changed only before there are other threads, so it happens
// here, when the program starts.
[[maybe_unused]] static const bool isLimited = (QImageReader::setAllocationLimit(megabytes),
                                                qputenv("JPEGMEM", QByteArray::number(2 * megabytes) + 'M'));

static qint64 scansOf(const QByteArray &jpeg) {
    qint64 scans = 0;
    for (qsizetype at = 2; (at = jpeg.indexOf('\xff', at)) >= 0 && at + 4 <= jpeg.size();) {
        const auto marker = uchar(jpeg.at(at + 1));
        if (marker == 0xd9) // the end of the picture
            break;
        scans += marker == 0xda;
        const bool tellsLength = marker >= 0xc0 && marker != 0xff && (marker & 0xf8) != 0xd0;
        at += tellsLength ? 2 + qFromBigEndian<quint16>(jpeg.constData() + at + 2) : marker == 0xff ? 1 : 2;
    }
    return scans;
}

// The texts in a PNG can be compressed, and then a small file unfolds into gigabytes. Nobody reads them, so
// they are left out.
static QByteArray withoutTexts(const QByteArray &file) {
    constexpr qsizetype kStart = 8, kAround = 12; // bytes before the first part, and around what a part holds
    if (!file.startsWith("\x89PNG"))
        return file;
    QByteArray kept;
    qsizetype start = 0; // the bytes before it are kept or left out
    for (qsizetype at = kStart; at + kAround <= file.size();) {
        const QByteArrayView kind(file.constData() + at + 4, 4);
        const qsizetype next = at + kAround + qFromBigEndian<quint32>(file.constData() + at);
        if (kind == "zTXt" || kind == "iTXt") {
            kept += QByteArrayView(file).sliced(start, at - start);
            start = std::min(next, file.size());
        }
        at = next;
    }
    return start == 0 ? file : kept + file.sliced(start);
}

PictureReader::PictureReader(const QByteArray &file) {
    m_buffer.setData(withoutTexts(file));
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
        const bool isJpeg = m_reader.format() == "jpeg";
        const bool fits = isJpeg ? pixels * scansOf(file) <= longest : pixels <= largest;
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
