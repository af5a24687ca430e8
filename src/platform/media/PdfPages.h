#pragma once

#include "platform/media/Pages.h"

#include <QList>

class QPdfDocument;

namespace palvant::media {

// A PDF. It is only painted: scripts, links and forms in it do nothing.
class PdfPages final : public Pages {
public:
    // Returns a null pointer for any other file, and for a PDF with a password.
    static std::shared_ptr<const Pages> open(const QString &path);

    int count() const override { return int(m_sizes.size()); }
    QSizeF sizeOf(int page) const override { return m_sizes.at(page); }
    QSize finest(int, QSize whole) const override { return whole; }
    QImage paint(int page, QSize whole, const QRect &part) const override;

private:
    std::shared_ptr<QPdfDocument> m_document;
    QList<QSizeF> m_sizes; // kept, because the document can't be asked while it paints a page
};

} // namespace palvant::media
