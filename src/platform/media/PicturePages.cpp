#include "platform/media/PicturePages.h"

#include "platform/media/PictureReader.h"

#include <QtEndian>

namespace palvant::media {

std::shared_ptr<const Pages> PicturePages::open(const QString &path) {
    const auto pages = std::make_shared<PicturePages>();
    QFile &file = pages->m_file;
    file.setFileName(path);
    const uchar *bytes = file.open(QFile::ReadOnly) ? file.map(0, file.size()) : nullptr;
    if (!bytes)
        return nullptr;
    const auto whole = QByteArray::fromRawData(reinterpret_cast<const char *>(bytes), file.size());
    return pages->add(whole) || pages->readPack(whole) ? pages : nullptr;
}

bool PicturePages::add(const QByteArray &file) {
    const QSize size = PictureReader(file).size();
    if (!size.isEmpty())
        m_pictures.push_back({file, size});
    return !size.isEmpty();
}

// Bytes after the last picture are ignored.
bool PicturePages::readPack(QByteArrayView pack) {
    const auto readNumber = [&] {
        const qint32 number = pack.size() < 4 ? 0 : qFromBigEndian<qint32>(pack.data());
        pack = pack.sliced(std::min<qsizetype>(4, pack.size()));
        return number;
    };
    const qint32 count = readNumber();
    for (qint32 i = 0; i < count; ++i) {
        const qint32 length = readNumber();
        if (length < 1 || length > pack.size() || !add(QByteArray::fromRawData(pack.data(), length)))
            return false;
        pack = pack.sliced(length);
    }
    return count > 0;
}

QSize PicturePages::finest(int page, QSize whole) const {
    const QSize own = m_pictures.at(std::size_t(page)).size;
    return whole.width() < own.width() ? whole : own;
}

QImage PicturePages::paint(int page, QSize whole, const QRect &part, const Wanted &) const {
    return PictureReader(m_pictures.at(std::size_t(page)).file).read(whole, part);
}

} // namespace palvant::media
