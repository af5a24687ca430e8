#include "desktop/share/LayerPanelView.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/RowControls.h"

#include <QListView>
#include <QShortcut>

namespace palvant::desktop {

using whiteboard::LayerModel;
using whiteboard::LayerPointer;
using whiteboard::WhiteBoard;

static constexpr int panelWidth = 320;

LayerPanelView::LayerPanelView(const share::WhiteBoardShareArea &area, WhiteBoard &board)
    : Panel("bar"), m_board(board), layersListView(new QListView) {
    auto *newLayerButton = new AddButton(text("share", "tipNewLayer"));
    auto *removeLayerButton = new ButtonWithIcon("close", text("share", "tipDelete"), nullptr, "smallButton");
    auto *closeButton = new ButtonWithIcon("close", text("share", "tipCloseLayers"));
    auto *prevBlockButton = new ButtonWithIcon("chevron_left", text("share", "tipPrevBlock"));
    auto *nextBlockButton = new ButtonWithIcon("chevron_right", text("share", "tipNextBlock"));
    setFixedWidth(dp(panelWidth));
    layersListView->setAccessibleName(text("share", "labelLayers"));
    layersListView->setFrameShape(QFrame::NoFrame);
    layersListView->setEditTriggers(QAbstractItemView::NoEditTriggers);
    layersListView->setModel(&m_layers);
    auto *header = new QHBoxLayout;
    header->setContentsMargins(dp(theme::gap), 0, 0, 0);
    header->addWidget(new Label("strong", text("share", "labelLayers")), 1);
    header->addWidget(newLayerButton);
    header->addWidget(closeButton);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(header);
    column->addWidget(layersListView, 1);
    auto *blocks = new QHBoxLayout;
    blocks->addWidget(prevBlockButton);
    blocks->addWidget(nextBlockButton, 0, Qt::AlignRight);
    column->addLayout(blocks);

    const auto layerAt = [this](const QModelIndex &row) { return m_block->layersList.at(row.row()); };
    const auto choose = [this, layerAt](const QModelIndex &row) {
        if (row.isValid() && layerAt(row) != m_board.activeLayer())
            m_board.setActiveLayer(layerAt(row));
    };
    connect(&board, &WhiteBoard::layerShown, this, &LayerPanelView::showLayers);
    showLayers();
    connect(layersListView, &QAbstractItemView::clicked, this, choose);
    connect(layersListView, &QAbstractItemView::activated, this, choose);
    const auto remove = [this, layerAt](const QModelIndex &row) {
        if (row.isValid())
            m_board.removeLayer(layerAt(row));
    };
    auto *controls = new RowControls(layersListView);
    controls->add(removeLayerButton);
    connect(removeLayerButton, &QAbstractButton::clicked, this, [=] { remove(controls->row()); });
    auto *deleteKey = new QShortcut(QKeySequence::Delete, layersListView);
    deleteKey->setContext(Qt::WidgetShortcut);
    connect(deleteKey, &QShortcut::activated, this, [=, this] { remove(layersListView->currentIndex()); });
    connect(newLayerButton, &QAbstractButton::clicked, &board, &WhiteBoard::createNewLayer);
    connect(closeButton, &QAbstractButton::clicked, this, &LayerPanelView::closed);
    connect(prevBlockButton, &QAbstractButton::clicked, &board, &WhiteBoard::prevBlock);
    connect(nextBlockButton, &QAbstractButton::clicked, &board, &WhiteBoard::nextBlock);
    // The blocks of a document are its pages, which are turned by other controls.
    const auto showBlocks = [=, &area] {
        const bool isShown =
            area.type == share::ShareAreaTypes::WHITEBOARD && area.whiteBoardBlocks.size() > 1;
        prevBlockButton->setVisible(isShown);
        nextBlockButton->setVisible(isShown);
    };
    connect(&area.whiteBoardBlocks, &ObservableListBase::listChanged, this, showBlocks);
    showBlocks();
}

void LayerPanelView::showLayers() {
    if (const auto before = std::exchange(m_block, m_board.activeBlock()); before != m_block)
        m_layers.setSourceModel(&m_block->layersList);
    const qsizetype active = m_block->layersList.indexOf(m_board.activeLayer());
    layersListView->setCurrentIndex(m_layers.index(int(active), 0));
}

} // namespace palvant::desktop
