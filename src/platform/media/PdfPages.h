#pragma once

#include "platform/media/Pages.h"

#include <QList>

class QPdfDocument;

namespace palvant::media {

// A PDF. Nothing in it acts: no script, no link and no form.
class PdfPages final : public Pages {
public:
    // None for any other file, and for one that wants a password.
    static std::shared_ptr<const Pages> open(const QString &path);

    int count() const override { return int(m_sizes.size()); }
    QSizeF sizeOf(int page) const override { return m_sizes.at(page); }
    QSize finest(int, QSize whole) const override { return whole; }
    QImage paint(int page, QSize whole, const QRect &part) const override;

private:
    std::shared_ptr<QPdfDocument> m_document;
    QList<QSizeF> m_sizes; // the document itself would have them wait until a page is painted
};

} // namespace palvant::media
