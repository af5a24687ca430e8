#include "lib/whiteboard/WhiteBoard.h"

namespace palvant::whiteboard {

WhiteBoard::WhiteBoard(QObject *parent)
    : QObject(parent), toolsList{ToolModel(ToolsNames::LINE),           ToolModel(ToolsNames::PEN),
                                 ToolModel(ToolsNames::MARKER),         ToolModel(ToolsNames::RECTANGLE),
                                 ToolModel(ToolsNames::ELLIPSE),        ToolModel(ToolsNames::TEXT),
                                 ToolModel(ToolsNames::CLEAR_TOOL),     ToolModel(ToolsNames::SELECTION),
                                 ToolModel(ToolsNames::DELETE_SELECTED)} {
    m_ownBlocks.append(std::make_shared<BlockModel>());
    setBlockList(nullptr);
}

void WhiteBoard::setBlockList(Blocks *blocks) {
    if (!blocks)
        blocks = &m_ownBlocks;
    if (blocks == m_blocks)
        return;
    if (m_blocks)
        m_blocks->disconnect(this);
    m_blocks = blocks;
    connect(blocks, &Blocks::listChanged, this, &WhiteBoard::followBlocks);
    followBlocks();
}

void WhiteBoard::setActiveBlockId(const QString &blockId) {
    m_activeBlockId = blockId;
    followBlocks();
}

// When the blocks are read again, they are new objects with the same ids. While the list is empty, the last
// block stays active.
void WhiteBoard::followBlocks() {
    const auto byId = [this](const QString &id) {
        return m_blocks->find([&](const BlockModel &block) { return block.id == id; });
    };
    BlockPointer block = byId(m_activeBlockId);
    if (!block && m_activeBlock)
        block = m_blocks->contains(m_activeBlock) ? m_activeBlock : byId(m_activeBlock->id);
    if (!block)
        block = m_blocks->first();
    if (!block || block == m_activeBlock)
        return;
    if (m_activeBlock)
        m_activeBlock->disconnect(this);
    m_activeBlock = block;
    connect(block.get(), &Record::fieldChanged, this, &WhiteBoard::followLayer);
    followLayer();
}

void WhiteBoard::followLayer() {
    const LayerPointer layer = m_activeBlock->activeLayer;
    if (layer == m_activeLayer)
        return;
    const bool isAnother = !layer || !m_activeLayer || layer->id() != m_activeLayer->id();
    m_activeLayer = layer;
    if (isAnother)
        setActiveShape(nullptr);
    emit layerShown();
}

void WhiteBoard::goToBlock(int way) {
    const qsizetype place = m_blocks->indexOf(m_activeBlock) + way;
    if (place < 0 || place >= m_blocks->size())
        return;
    setActiveBlockId(m_blocks->at(place)->id);
    emit activeBlockChanged(m_activeBlock);
}

void WhiteBoard::goToLayer(int way) {
    const auto &layers = m_activeBlock->layersList;
    const qsizetype place = layers.indexOf(m_activeLayer) + way;
    if (place >= 0 && place < layers.size())
        setActiveLayer(layers.at(place));
}

std::pair<BlockPointer, LayerPointer> WhiteBoard::find(const LayerPointer &layer) const {
    if (layer) {
        for (const BlockPointer &block : *m_blocks) {
            if (const LayerPointer held = block->getLayerById(layer->id))
                return {block, held};
        }
    }
    return {};
}

void WhiteBoard::setActiveLayer(const LayerPointer &layer) {
    const auto [block, held] = find(layer);
    if (!held)
        return;
    block->activeLayer = held;
    emit activeLayerChanged(block, held);
}

void WhiteBoard::createNewLayer() {
    addLayerTo(m_activeBlock);
}

void WhiteBoard::addLayerTo(const BlockPointer &block) {
    const LayerPointer layer = block->addNewLayer(layerIdPrefix);
    emit newLayerAdded(block, layer);
    setActiveLayer(layer);
}

void WhiteBoard::removeLayer(const LayerPointer &layer, bool confirmed) {
    const auto [block, held] = find(layer);
    if (!held)
        return;
    if (!confirmed && deleteLayerCallBack)
        return deleteLayerCallBack(held);
    if (block->layersList.size() == 1)
        addLayerTo(block);
    block->layersList.remove(held);
    emit layerRemoved(block, held);
    setActiveLayer(block->activeLayer);
}

void WhiteBoard::clearLayer(const LayerPointer &layer, bool confirmed) {
    const LayerPointer held = find(layer).second;
    if (!held)
        return;
    if (!confirmed && deleteAllShapesCallBack)
        return deleteAllShapesCallBack(held);
    held->shapesList.clear();
    emit layerCleared(held);
}

void WhiteBoard::setActiveTool(const QString &type) {
    if (type == ToolsNames::CLEAR_TOOL)
        return clearLayer(m_activeLayer);
    if (type == ToolsNames::DELETE_SELECTED)
        return deleteActiveShape();
    const auto tool = std::ranges::find(toolsList, type, &ToolModel::type);
    activate(tool == toolsList.end() || tool == m_activeTool ? nullptr : &*tool);
}

void WhiteBoard::activate(ToolModel *tool) {
    if (tool == m_activeTool)
        return;
    m_activeTool = tool;
    setActiveShape(nullptr);
    emit toolChosen();
}

ShapePointer WhiteBoard::activeShape() const {
    return m_activeLayer && !m_activeShapeId.isNull() ? m_activeLayer->getShapeById(m_activeShapeId)
                                                      : nullptr;
}

void WhiteBoard::setActiveShape(const ShapePointer &shape) {
    const QString id = shape ? shape->id : QString();
    if (id == m_activeShapeId)
        return;
    m_activeShapeId = id;
    emit shapeChosen();
}

void WhiteBoard::addShape(const ShapePointer &shape, const LayerPointer &layer) {
    // The layer may have been removed here meanwhile. Others may still have it, so they get the shape anyway.
    const LayerPointer held = find(layer).second;
    const LayerPointer &own = held ? held : layer;
    own->shapesList.append(shape);
    if (own == m_activeLayer)
        setActiveShape(shape);
    emit shapeAdded(own, shape);
}

// Meanwhile another layer may be shown, or the shape may have been deleted. A changed shape lies on top, for
// the others, too.
void WhiteBoard::changeShape(const ShapePointer &changed) {
    for (const BlockPointer &block : *m_blocks) {
        for (const LayerPointer &layer : block->layersList) {
            if (const ShapePointer held = layer->getShapeById(changed->id)) {
                layer->shapesList.remove(held);
                layer->shapesList.append(changed);
                return emit shapeParamChanged(layer, changed);
            }
        }
    }
}

void WhiteBoard::deleteActiveShape() {
    const ShapePointer shape = activeShape();
    setActiveShape(nullptr);
    if (!shape)
        return;
    m_activeLayer->shapesList.remove(shape);
    emit shapeDeleted(m_activeLayer, shape);
}

} // namespace palvant::whiteboard
