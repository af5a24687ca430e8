#include "modules/share/model/WhiteBoardShareArea.h"

#include "core/PlayerType.h"
#include "lib/texts/Resource.h"

namespace palvant::share {

WhiteBoardShareArea::WhiteBoardShareArea(const QString &type) : AbstractShareArea(type) {
    whiteBoardBlocks.append(std::make_shared<whiteboard::BlockModel>());
    followId();
    if (type == ShareAreaTypes::WHITEBOARD)
        relabel();
}

BlockPointer WhiteBoardShareArea::getWhiteBoardBlockById(const QString &blockId) const {
    return whiteBoardBlocks.find([&](const whiteboard::BlockModel &block) { return block.id == blockId; });
}

bool WhiteBoardShareArea::isDrawnOn() const {
    return std::ranges::any_of(whiteBoardBlocks, [](const BlockPointer &block) {
        return std::ranges::any_of(block->layersList, [](const whiteboard::LayerPointer &layer) {
            return !layer->shapesList.isEmpty();
        });
    });
}

void WhiteBoardShareArea::changed(const QString &field) {
    AbstractShareArea::changed(field);
    if (field == id.name())
        followId();
    else if (field == index.name())
        relabel();
}

void WhiteBoardShareArea::followId() {
    cursorModel.shareAreaId = id;
    m_layerIdPrefix = QUuid::createUuidV5(QUuid(), id()).toString(QUuid::WithoutBraces).toUpper().first(24);
}

QString WhiteBoardShareArea::ownLabel() const {
    return text("share", "btnWhiteboard") + ' ' + QString::number(index);
}

void WhiteBoardShareArea::copyParameters(AbstractShareArea &copy) const {
    AbstractShareArea::copyParameters(copy);
    auto &board = static_cast<WhiteBoardShareArea &>(copy);
    board.index = index;
    board.isShowDrawingLayer = isShowDrawingLayer;
    board.isShowDrawingTools = isShowDrawingTools;
    board.currentBlockId = currentBlockId;
    board.label = label;
}

// The name and the window stay as they are, and so do the fields that say how the participant sees the board.
void WhiteBoardShareArea::update(const AbstractShareArea &other) {
    const auto &board = static_cast<const WhiteBoardShareArea &>(other);
    cursorModel.update(board.cursorModel);
    index = board.index;
    const std::vector<BlockPointer> before(whiteBoardBlocks.begin(), whiteBoardBlocks.end());
    whiteBoardBlocks.assign({board.whiteBoardBlocks.begin(), board.whiteBoardBlocks.end()});
    keepLayers(before);
}

// Keeps the layers that were added here and that the new blocks don't have: the server may have put them into
// another board. In a replay, such a layer goes: the recording will add it later.
void WhiteBoardShareArea::keepLayers(const std::vector<BlockPointer> &before) {
    for (const BlockPointer &old : before) {
        const BlockPointer block = getWhiteBoardBlockById(old->id);
        for (const whiteboard::LayerPointer &layer : old->layersList) {
            if (!block || !isHomeOf(layer->id) || block->getLayerById(layer->id) || PlayerType::isReplay())
                continue;
            block->layersList.append(layer);
        }
    }
}

void WhiteBoardShareArea::write(ParamsReader &out) const {
    AbstractShareArea::write(out);
    out.writeArray(whiteBoardBlocks);
    out.writeObject(cursorModel);
    out.write(index);
}

void WhiteBoardShareArea::read(ParamsReader &in) {
    AbstractShareArea::read(in);
    whiteBoardBlocks.assign(in.readArray<whiteboard::BlockModel>());
    cursorModel.read(in);
    in.read(index);
}

} // namespace palvant::share
