#include "mobile/share/WhiteboardMobileView.h"

#include "modules/share/views/CursorView.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/ZoomArea.h"

#include <QGridLayout>

namespace palvant::mobile {

static constexpr double near = 3; // after a double tap

WhiteboardMobileView::WhiteboardMobileView(const std::shared_ptr<share::WhiteBoardShareArea> &area,
                                           QWidget *parent)
    : QWidget(parent), surface(new ZoomArea), board(new share::WhiteBoardExtended),
      cursorView(new share::CursorView(area, surface)) {
    auto *whole = new QGridLayout(this);
    whole->setContentsMargins(0, 0, 0, 0);
    whole->addWidget(surface);
    auto *layers = new QGridLayout(surface);
    layers->setContentsMargins(0, 0, 0, 0);
    layers->addWidget(board);
    cursorView->raise();
    board->setPaper(Qt::white);
    board->setShareArea(area);
    connect(surface, &ZoomArea::placed, this, &WhiteboardMobileView::placeAll);
    connect(surface, &ZoomArea::doubleTapped, this,
            [this](const QPointF &point) { surface->zoomTo(surface->isWhole() ? near : 1, point); });
    setPageSize(whiteboard::WhiteBoardView::PLAIN);
}

void WhiteboardMobileView::setPageSize(const QSizeF &size) {
    m_pageSize = size;
    surface->setPageSize(size);
    placeAll();
}

void WhiteboardMobileView::placeAll() {
    board->place(surface->place(), m_pageSize.width());
    cursorView->setPage(surface->place());
}

} // namespace palvant::mobile
