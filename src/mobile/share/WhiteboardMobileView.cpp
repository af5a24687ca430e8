#include "mobile/share/WhiteboardMobileView.h"

#include "lib/whiteboard/HeaderPanel.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/views/CursorView.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ZoomArea.h"

#include <QGridLayout>

namespace palvant::mobile {

static constexpr double near = 3; // after a double tap
static constexpr int toolsHeight = 540;

WhiteboardMobileView::WhiteboardMobileView(const std::shared_ptr<share::WhiteBoardShareArea> &area,
                                           QWidget *parent)
    : QWidget(parent), surface(new ZoomArea), board(new share::WhiteBoardExtended),
      cursorView(new share::CursorView(area, surface)), m_tools(new QWidget) {
    auto *whole = new QGridLayout(this);
    whole->setContentsMargins(0, 0, 0, 0);
    whole->setSpacing(0);
    whole->addWidget(m_tools, 0, 0);
    whole->addWidget(surface, 0, 1);
    whole->setColumnStretch(1, 1);
    auto *headerPanel = new whiteboard::HeaderPanel(board->board, Qt::Vertical);
    headerPanel->setContentsMargins(dp(theme::gapSmall), dp(theme::gapSmall), dp(theme::gapSmall), 0);
    // They stay where the thumb is, when the bars go as well.
    headerPanel->setMaximumHeight(dp(toolsHeight));
    auto *tools = new QHBoxLayout(m_tools);
    tools->setContentsMargins(0, 0, 0, 0);
    tools->addWidget(headerPanel);
    permissions::allow(headerPanel, {permissions::PermissionVO::SHARE_DRAWING});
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

bool WhiteboardMobileView::isDrawing() const {
    return board->board.activeTool();
}

void WhiteboardMobileView::showTools(bool areShown) {
    m_tools->setVisible(!board->isHidden() && (areShown || isDrawing()));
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
