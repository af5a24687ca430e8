#include "modules/share/views/WhiteBoardExtended.h"

#include "core/PlayerType.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"

namespace palvant::share {

using whiteboard::BlockPointer;
using whiteboard::LayerPointer;
using whiteboard::ShapePointer;
using whiteboard::WhiteBoard;

WhiteBoardExtended::WhiteBoardExtended(QWidget *parent) : WhiteBoardView(parent) {
    board.deleteAllShapesCallBack = [this](const LayerPointer &layer) { askToClear(layer); };
    board.deleteLayerCallBack = [this](const LayerPointer &layer) { askToRemove(layer); };
    relay();
    permissions::follow(this, {permissions::PermissionVO::SHARE_DRAWING}, [this](bool mayDraw) {
        if (mayDraw)
            return;
        board.resetTools();
        closeQuestion();
    });
}

WhiteBoardExtended::~WhiteBoardExtended() {
    closeQuestion();
}

void WhiteBoardExtended::setShareArea(const std::shared_ptr<WhiteBoardShareArea> &area) {
    if (m_area)
        m_area->disconnect(this);
    m_area = area;
    board.setBlockList(area ? &area->whiteBoardBlocks : nullptr);
    board.layerIdPrefix = area ? area->layerIdPrefix() : QString();
    if (!area)
        return;
    connect(area.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_area->currentBlockId.name())
            showPage();
    });
    showPage();
}

void WhiteBoardExtended::showPage() {
    board.setActiveBlockId(m_area->currentBlockId);
}

void WhiteBoardExtended::relay() {
    connect(&board, &WhiteBoard::newLayerAdded, this,
            [](const BlockPointer &block, const LayerPointer &layer) {
                PVAPI::shareAddNewLayerOnServer(block->id, layer);
            });
    connect(&board, &WhiteBoard::layerRemoved, this,
            [](const BlockPointer &block, const LayerPointer &layer) {
                PVAPI::shareRemoveLayerOnServer(block->id, layer->id);
            });
    connect(&board, &WhiteBoard::activeLayerChanged, this,
            [](const BlockPointer &block, const LayerPointer &layer) {
                PVAPI::shareActiveLayerChangeOnServer(block->id, layer->id);
            });
    connect(&board, &WhiteBoard::layerCleared, this,
            [](const LayerPointer &layer) { PVAPI::shareClearLayerOnServer(layer->id); });
    connect(&board, &WhiteBoard::shapeAdded, this, [](const LayerPointer &layer, const ShapePointer &shape) {
        PVAPI::shareShapeAddOnServer(shape, layer->id);
    });
    connect(&board, &WhiteBoard::shapeParamChanged, this,
            [](const LayerPointer &layer, const ShapePointer &shape) {
                PVAPI::shareShapeParamChangedOnServer(shape, layer->id);
            });
    connect(&board, &WhiteBoard::shapeDeleted, this,
            [](const LayerPointer &layer, const ShapePointer &shape) {
                PVAPI::shareRemoveShapeOnServer(layer->id, shape->id);
            });
}

// --- Questions

// A phone shows no layers, so it can't name one.
void WhiteBoardExtended::askToClear(const LayerPointer &layer) {
    ask(PlayerType::isMobile() ? text("share", "messClearAllAlert")
                               : richText("share", "messClearLayerAlert", {layer->name()}),
        text("share", "labelClearLayerAlert"), text("share", "btnClear"),
        [this, layer] { board.clearLayer(layer, true); });
}

void WhiteBoardExtended::askToRemove(const LayerPointer &layer) {
    ask(richText("share", "messDeleteLayerAlert", {layer->name()}), text("share", "labelDeleteLayerAlert"),
        text("share", "tipDelete"), [this, layer] { board.removeLayer(layer, true); });
}

void WhiteBoardExtended::ask(const QString &question, const QString &title, const QString &yes,
                             const std::function<void()> &agreed) {
    closeQuestion();
    m_question = AlertEX::show({.message = question,
                                .title = title,
                                .buttons = AlertEX::OK | AlertEX::CANCEL,
                                .okLabel = yes,
                                .cancelLabel = text("share", "btnCancel"),
                                .okHandler = agreed});
}

void WhiteBoardExtended::closeQuestion() {
    if (m_question)
        m_question->close();
}

} // namespace palvant::share
