#include "platform/widgets/PageView.h"

#include <QPainter>

namespace palvant {

using media::PagePainter;
using Picture = PagePainter::Picture;

static constexpr int restless =
    60; // milliseconds between two requests for sharp pictures, while the page moves

PageView::PageView(QWidget *parent) : QWidget(parent) {
    m_rest.setSingleShot(true);
    m_rest.setInterval(restless);
    connect(&m_rest, &QTimer::timeout, this, &PageView::rest);
}

void PageView::setPages(const std::shared_ptr<const media::Pages> &pages) {
    m_pages = pages;
    m_painter = pages ? std::make_unique<PagePainter>(pages) : nullptr;
    if (pages)
        connect(m_painter.get(), &PagePainter::painted, this, [this](int page) {
            if (page != m_page)
                return;
            update();
            emit painted();
        });
    m_page = 0;
    rest();
    update();
}

void PageView::setPage(int page) {
    m_page = page;
    rest();
    update();
}

void PageView::setReadsAhead(bool readsAhead) {
    m_readsAhead = readsAhead;
    rest();
}

// Qt also calls this when the view is moved inside its parent.
void PageView::paintEvent(QPaintEvent *) {
    if (!m_painter)
        return;
    if (m_painter->picturesOf(m_page).isEmpty())
        rest();
    else if (!m_rest.isActive())
        m_rest.start();
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.fillRect(rect(), Qt::white);
    for (const Picture &picture : m_painter->picturesOf(m_page)) {
        const QTransform toView = QTransform::fromScale(double(width()) / picture.whole.width(),
                                                        double(height()) / picture.whole.height());
        painter.drawImage(toView.mapRect(QRectF(picture.part)), picture.image);
    }
}

// First the whole page is painted, but not larger than the window. If the page is larger, the part that is in
// sight is then painted in full size.
void PageView::rest() {
    if (!m_painter || !isVisible())
        return;
    const double ratio = devicePixelRatioF();
    const QSize screen = window()->size() * ratio;
    const QSize here = m_pages->finest(m_page, size() * ratio);
    const bool fits = here.width() <= screen.width() && here.height() <= screen.height();
    const QSize whole = fits ? here : here.scaled(screen, Qt::KeepAspectRatio);
    if (whole.isEmpty())
        return;
    QList<Picture> wanted{{m_page, whole, QRect({}, whole)}};
    if (!fits) {
        const QTransform toPixels =
            QTransform::fromScale(double(here.width()) / width(), double(here.height()) / height());
        const QRect sight = toPixels.mapRect(QRectF(visibleRegion().boundingRect())).toAlignedRect();
        if (const QRect part = sight & QRect({}, here); !part.isEmpty())
            wanted.append({m_page, here, part});
    }
    for (const int other : {m_page + 1, m_page - 1}) {
        if (!m_readsAhead || other < 0 || other >= m_pages->count())
            continue;
        const QSize fitted = m_pages->sizeOf(other).scaled(whole, Qt::KeepAspectRatio).toSize();
        const QSize next = m_pages->finest(other, fitted);
        wanted.append({other, next, QRect({}, next)});
    }
    m_painter->want(wanted);
}

} // namespace palvant
