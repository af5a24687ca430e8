#include "mobile/share/WhiteboardMobileView.h"

#include "lib/whiteboard/HeaderPanel.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ZoomArea.h"

#include <QBoxLayout>

namespace palvant::mobile {

static constexpr double near = 3; // the zoom after a double tap
static constexpr int toolsHeight = 540;

WhiteboardMobileView::WhiteboardMobileView(share::SharedPage *page, QWidget *parent)
    : QWidget(parent), page(page), m_tools(new QWidget),
      m_whole(new QBoxLayout(QBoxLayout::LeftToRight, this)) {
    m_whole->setContentsMargins(0, 0, 0, 0);
    m_whole->setSpacing(0);
    m_whole->addWidget(m_tools);
    m_whole->addWidget(page, 1);
    auto *tools = new QHBoxLayout(m_tools);
    tools->setContentsMargins(0, 0, 0, 0);
    makeTools(Qt::Vertical);
    connect(&page->board->board, &whiteboard::WhiteBoard::toolChosen, this,
            &WhiteboardMobileView::toolChosen);
    connect(page->surface, &ZoomArea::doubleTapped, this, [surface = page->surface](const QPointF &point) {
        surface->zoomTo(surface->isWhole() ? near : 1, point);
    });
}

void WhiteboardMobileView::makeTools(Qt::Orientation orientation) {
    delete m_headerPanel;
    m_headerPanel = new whiteboard::HeaderPanel(page->board->board, orientation);
    const int gap = dp(theme::gapSmall);
    m_headerPanel->setContentsMargins(gap, gap, gap, orientation == Qt::Vertical ? 0 : gap);
    // The column doesn't become higher when the bars are hidden, so that each tool stays near the thumb.
    if (orientation == Qt::Vertical)
        m_headerPanel->setMaximumHeight(dp(toolsHeight));
    m_tools->layout()->addWidget(m_headerPanel);
    permissions::allow(m_headerPanel, {permissions::PermissionVO::SHARE_DRAWING});
}

void WhiteboardMobileView::setUpright(bool isUpright) {
    const auto direction = isUpright ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight;
    if (m_whole->direction() == direction)
        return;
    m_whole->setDirection(direction);
    makeTools(isUpright ? Qt::Horizontal : Qt::Vertical);
}

bool WhiteboardMobileView::isDrawing() const {
    return page->board->board.activeTool();
}

void WhiteboardMobileView::showTools(bool areShown) {
    m_tools->setVisible(areShown || isDrawing());
}

} // namespace palvant::mobile
