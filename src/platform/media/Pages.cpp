#include "platform/media/Pages.h"

#include "platform/media/PdfPages.h"
#include "platform/media/PicturePages.h"

#include <QtConcurrentRun>

namespace palvant::media {

std::shared_ptr<const Pages> Pages::open(const QString &path, const Wanted &isWanted) {
    if (auto pdf = PdfPages::open(path, isWanted))
        return pdf;
    return PicturePages::open(path);
}

QFuture<std::shared_ptr<const Pages>> Pages::openLater(const QString &path) {
    return QtConcurrent::run([path](QPromise<std::shared_ptr<const Pages>> &pages) {
        pages.addResult(open(path, [&] { return !pages.isCanceled(); }));
    });
}

} // namespace palvant::media
