#pragma once

#include "platform/media/Pages.h"

#include <QList>

namespace palvant::media {

// A PDF. Another program reads and paints it: see src/pdf/main.cpp.
class PdfPages final : public Pages {
public:
    // Returns a null pointer for any other file, and for a PDF with a password.
    static std::shared_ptr<const Pages> open(const QString &path, const Wanted &isWanted);

    int count() const override { return int(m_sizes.size()); }
    QSizeF sizeOf(int page) const override { return m_sizes.at(page); }
    QSize finest(int, QSize whole) const override { return whole; }
    QImage paint(int page, QSize whole, const QRect &part, const Wanted &isWanted) const override;

private:
    QString m_path;
    QList<QSizeF> m_sizes;
};

} // namespace palvant::media
