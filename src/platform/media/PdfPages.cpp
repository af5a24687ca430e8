#include "platform/media/PdfPages.h"

#include <QPainter>
#include <QPdfDocument>
#include <QThreadPool>

namespace palvant::media {

static constexpr QSizeF sizeWithoutOne{800, 600};
static constexpr int longestHead = 1024; // "%PDF" stands within the first so many bytes

// The library for PDF must not get other files: it loses some memory with each of them.
static bool isPdf(const QString &path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) && file.read(longestHead).contains("%PDF");
}

// While the library paints a page, it closes no document. A file of a few kilobytes can keep it busy for
// good, so the program doesn't wait for this.
static void closeLater(QPdfDocument *document) {
    QThreadPool::globalInstance()->start([document] { delete document; });
}

std::shared_ptr<const Pages> PdfPages::open(const QString &path) {
    if (!isPdf(path))
        return nullptr;
    const auto pages = std::make_shared<PdfPages>();
    pages->m_document = std::shared_ptr<QPdfDocument>(new QPdfDocument, closeLater);
    QPdfDocument &document = *pages->m_document;
    if (document.load(path) != QPdfDocument::Error::None || document.pageCount() < 1)
        return nullptr;
    for (int i = 0; i < document.pageCount(); ++i) {
        const QSizeF size = document.pagePointSize(i);
        pages->m_sizes.append(size.isEmpty() ? sizeWithoutOne : size);
    }
    return pages;
}

QImage PdfPages::paint(int page, QSize whole, const QRect &part) const {
    QPdfDocumentRenderOptions options;
    options.setScaledSize(whole);
    // Qt scales by the distance between the first pixel and the last one, so the part is made one pixel
    // larger.
    options.setScaledClipRect(part.adjusted(0, 0, 1, 1));
    options.setRenderFlags(QPdfDocumentRenderOptions::RenderFlag::Annotations);
    const QImage painted = m_document->render(page, part.size(), options);
    QImage onPaper(part.size(), QImage::Format_RGB32);
    onPaper.fill(Qt::white);
    QPainter(&onPaper).drawImage(0, 0, painted);
    return onPaper;
}

} // namespace palvant::media
