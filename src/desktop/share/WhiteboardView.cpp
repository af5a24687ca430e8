#include "desktop/share/WhiteboardView.h"

#include "core/PlayerType.h"
#include "desktop/share/ControlStrip.h"
#include "desktop/share/LayerPanelView.h"
#include "desktop/share/SavePicture.h"
#include "lib/whiteboard/HeaderPanel.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/views/PointerButton.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/ZoomArea.h"

#include <QBoxLayout>

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;

WhiteboardView::WhiteboardView(const std::shared_ptr<share::WhiteBoardShareArea> &area)
    : WhiteboardView(area, new share::SharedPage(area)) {
    addControls();
}

WhiteboardView::WhiteboardView(std::shared_ptr<share::WhiteBoardShareArea> area, share::SharedPage *page)
    : m_area(std::move(area)), page(page), row(new QHBoxLayout), control(new ControlStrip) {
    auto *headerPanel = new whiteboard::HeaderPanel(page->board->board, Qt::Vertical);
    auto *layerPanel = new LayerPanelView(*m_area, page->board->board);
    allow(headerPanel, {PermissionVO::SHARE_DRAWING, m_area->isShowDrawingTools});
    allow(layerPanel, {PermissionVO::SHARE_DRAWING, m_area->isShowDrawingLayer});
    connect(layerPanel, &LayerPanelView::closed, this, [this] { m_area->isShowDrawingLayer = false; });
    row->setSpacing(0);
    row->addWidget(headerPanel);
    row->addWidget(page, 1);
    row->addWidget(layerPanel);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(row, 1);
    column->addWidget(control);
    control->setHidden(PlayerType::isServerRecord());
}

// --- The controls that whiteboards and documents have

void WhiteboardView::addControls() {
    control->addStretch();
    control->add(new share::PointerButton(m_area, "iconButton"));
    const auto addPanelButton = [this](const QString &picture, const char *tip, Field<bool> &isShown) {
        auto *button = control->addToggle(picture, tip);
        const auto follow = [button, &isShown] { button->setSelected(isShown); };
        connect(m_area.get(), &Record::fieldChanged, button, follow);
        connect(button, &QAbstractButton::clicked, this, [&isShown](bool shown) { isShown = shown; });
        allow(button, {PermissionVO::SHARE_DRAWING});
        follow();
    };
    addPanelButton("share32_pen_icon", "tipDrawPanel", m_area->isShowDrawingTools);
    addPanelButton("layers", "tipLayers", m_area->isShowDrawingLayer);
    auto *save = control->addButton("save", "tipSavePage");
    connect(save, &QAbstractButton::clicked, this, &WhiteboardView::savePage);
    // A document has no page before it is loaded, nor if it can't be loaded.
    const auto followPage = [this, save] { save->setDisabled(page->surface->place().isEmpty()); };
    connect(page->surface, &ZoomArea::placed, save, followPage);
    followPage();
    connect(m_area.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_area->isShowDrawingTools.name() && !m_area->isShowDrawingTools)
            page->board->board.resetTools(); // there is no button any more to put the tool down
    });
}

QString WhiteboardView::pictureName() const {
    return m_area->label + ".jpg";
}

void WhiteboardView::savePage() {
    savePicture(this, pictureName(), page->picture());
}

} // namespace palvant::desktop
