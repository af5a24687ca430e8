#pragma once

#include <QFuture>
#include <QImage>

#include <functional>
#include <memory>

namespace palvant::media {

// The pages of a document, which can be painted in any size. Any thread may paint them.
class Pages {
public:
    // What takes long asks from time to time whether anybody still waits for it. If not, it ends with
    // nothing.
    using Wanted = std::function<bool()>;
    static bool always() { return true; }

    // Opens a PDF, a picture, or a pack with a picture for each page. The name of the file doesn't matter.
    // Returns a null pointer for any other file.
    static std::shared_ptr<const Pages> open(const QString &path, const Wanted &isWanted = always);
    // The same in another thread, until the future is cancelled.
    static QFuture<std::shared_ptr<const Pages>> openLater(const QString &path);

    virtual ~Pages() = default;

    virtual int count() const = 0;
    // In the points of a PDF, or in the pixels of a picture.
    virtual QSizeF sizeOf(int page) const = 0;

    // The largest size in which it makes sense to paint a page that is to be shown in the size `whole`.
    virtual QSize finest(int page, QSize whole) const = 0;
    // Paints a part of the page, where the whole page has the given size. Returns a null image if the page is
    // damaged.
    virtual QImage paint(int page, QSize whole, const QRect &part, const Wanted &isWanted = always) const = 0;
};

} // namespace palvant::media
