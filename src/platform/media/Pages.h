#pragma once

#include <QFuture>
#include <QImage>

#include <memory>

namespace palvant::media {

// The pages of a document, which can be painted in any size. Any thread may do that.
class Pages {
public:
    // What is in the file decides: a PDF, a picture for its only page, or a pack with a picture for each
    // page. None for anything else.
    static std::shared_ptr<const Pages> open(const QString &path);
    // The same in another thread.
    static QFuture<std::shared_ptr<const Pages>> openLater(const QString &path);

    virtual ~Pages() = default;

    virtual int count() const = 0;
    // In units of its own: the points of a PDF, the pixels of a picture.
    virtual QSizeF sizeOf(int page) const = 0;

    // As many pixels as are worth painting where the whole page takes up this many.
    virtual QSize finest(int page, QSize whole) const = 0;
    // The part of a page that is painted that large; null when it is damaged.
    virtual QImage paint(int page, QSize whole, const QRect &part) const = 0;
};

} // namespace palvant::media
