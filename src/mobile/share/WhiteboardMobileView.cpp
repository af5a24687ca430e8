#include "mobile/share/WhiteboardMobileView.h"

#include "lib/whiteboard/HeaderPanel.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ZoomArea.h"

#include <QGridLayout>

namespace palvant::mobile {

static constexpr double near = 3; // after a double tap
static constexpr int toolsHeight = 540;

WhiteboardMobileView::WhiteboardMobileView(share::SharedPage *page, QWidget *parent)
    : QWidget(parent), page(page), m_tools(new QWidget) {
    auto *whole = new QGridLayout(this);
    whole->setContentsMargins(0, 0, 0, 0);
    whole->setSpacing(0);
    whole->addWidget(m_tools, 0, 0);
    whole->addWidget(page, 0, 1);
    whole->setColumnStretch(1, 1);
    auto *headerPanel = new whiteboard::HeaderPanel(page->board->board, Qt::Vertical);
    headerPanel->setContentsMargins(dp(theme::gapSmall), dp(theme::gapSmall), dp(theme::gapSmall), 0);
    // They stay where the thumb is, when the bars go as well.
    headerPanel->setMaximumHeight(dp(toolsHeight));
    auto *tools = new QHBoxLayout(m_tools);
    tools->setContentsMargins(0, 0, 0, 0);
    tools->addWidget(headerPanel);
    permissions::allow(headerPanel, {permissions::PermissionVO::SHARE_DRAWING});
    connect(page->surface, &ZoomArea::doubleTapped, this, [surface = page->surface](const QPointF &point) {
        surface->zoomTo(surface->isWhole() ? near : 1, point);
    });
}

bool WhiteboardMobileView::isDrawing() const {
    return page->board->board.activeTool();
}

void WhiteboardMobileView::showTools(bool areShown) {
    m_tools->setVisible(!page->board->isHidden() && (areShown || isDrawing()));
}

} // namespace palvant::mobile
