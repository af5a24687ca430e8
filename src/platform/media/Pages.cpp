#include "platform/media/Pages.h"

#include "platform/media/PdfPages.h"
#include "platform/media/PicturePages.h"

#include <QtConcurrentRun>

namespace palvant::media {

std::shared_ptr<const Pages> Pages::open(const QString &path) {
    if (auto pdf = PdfPages::open(path))
        return pdf;
    return PicturePages::open(path);
}

QFuture<std::shared_ptr<const Pages>> Pages::openLater(const QString &path) {
    return QtConcurrent::run(&Pages::open, path);
}

} // namespace palvant::media
