#pragma once

#include "platform/media/Pages.h"

#include <QFile>

#include <vector>

namespace palvant::media {

// One picture for each page. The pictures stay encoded, as they are in the file, until they are painted.
//
// A pack begins with the number of its pictures. Before each picture stands its length in bytes. These
// numbers are signed and have 32 bits, with the most significant byte first.
class PicturePages final : public Pages {
public:
    // Opens a single picture or a pack. Null for any other file, and for a pack with anything but pictures in
    // it.
    static std::shared_ptr<const Pages> open(const QString &path);

    int count() const override { return int(m_pictures.size()); }
    QSizeF sizeOf(int page) const override { return m_pictures.at(std::size_t(page)).size; }
    QSize finest(int page, QSize whole) const override;
    QImage paint(int page, QSize whole, const QRect &part, const Wanted &isWanted) const override;

private:
    struct Picture {
        QByteArray file; // refers to the bytes of m_file
        QSize size;
    };

    bool add(const QByteArray &file);
    bool readPack(QByteArrayView pack);

    QFile m_file; // mapped into the memory
    std::vector<Picture> m_pictures;
};

} // namespace palvant::media
