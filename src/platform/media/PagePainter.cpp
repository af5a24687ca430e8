#include "platform/media/PagePainter.h"

#include <QtConcurrentRun>

namespace palvant::media {

PagePainter::PagePainter(std::shared_ptr<const Pages> pages, QObject *parent)
    : QObject(parent), m_pages(std::move(pages)) {
    connect(&m_painting, &QFutureWatcherBase::finished, this, [this] {
        m_isPainting = false;
        if (!m_painting.isCanceled())
            add(m_painting.result());
        paintNext();
    });
}

void PagePainter::want(const QList<Picture> &pictures) {
    m_wanted = pictures;
    m_painted.removeIf([this](const Picture &one) {
        return !isWanted(one) && (m_wanted.isEmpty() || one.page != m_wanted.first().page);
    });
    if (!isWanted(m_next))
        m_painting.cancel();
    paintNext();
}

QList<PagePainter::Picture> PagePainter::picturesOf(int page) const {
    QList<Picture> found;
    std::ranges::copy_if(m_painted, std::back_inserter(found),
                         [page](const Picture &one) { return one.page == page; });
    std::ranges::sort(found, {}, [](const Picture &one) { return one.whole.width(); });
    return found;
}

void PagePainter::paintNext() {
    const auto next = std::ranges::find_if(m_wanted, [this](const Picture &wanted) {
        return std::ranges::none_of(m_painted, [&](const Picture &one) { return one.isLike(wanted); });
    });
    if (next == m_wanted.end() || m_isPainting)
        return;
    m_isPainting = true;
    m_next = *next;
    m_painting.setFuture(QtConcurrent::run([pages = m_pages, next = m_next](QPromise<Picture> &painted) {
        Picture picture = next;
        picture.image = pages->paint(next.page, next.whole, next.part, [&] { return !painted.isCanceled(); });
        painted.addResult(picture);
    }));
}

void PagePainter::add(const Picture &picture) {
    if (isWanted(picture)) {
        m_painted.append(picture);
        // When all wanted pictures of the first page are painted, older pictures needn't stand in for them.
        const auto isThere = [this](const Picture &wanted) {
            return wanted.page != m_wanted.first().page ||
                   std::ranges::any_of(m_painted, [&](const Picture &one) { return one.isLike(wanted); });
        };
        if (std::ranges::all_of(m_wanted, isThere))
            m_painted.removeIf([this](const Picture &one) { return !isWanted(one); });
        emit painted(picture.page);
    }
}

bool PagePainter::isWanted(const Picture &picture) const {
    return std::ranges::any_of(m_wanted, [&](const Picture &one) { return one.isLike(picture); });
}

} // namespace palvant::media
