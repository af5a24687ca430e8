#pragma once

#include "lib/whiteboard/model/BlockModel.h"
#include "modules/share/model/AbstractShareArea.h"
#include "modules/share/model/CursorModelVO.h"

namespace palvant::share {

using whiteboard::BlockPointer;

// A page to draw on, and a pointer over it.
class WhiteBoardShareArea : public AbstractShareArea {
public:
    explicit WhiteBoardShareArea(const QString &type = ShareAreaTypes::WHITEBOARD);

    ObservableList<whiteboard::BlockModel> whiteBoardBlocks;
    CursorModelVO cursorModel;
    Field<int> index{this, "index"}; // its number in the room

    // How the participant sees the board. These fields aren't sent.
    Field<QString> currentBlockId{this, "currentBlockId"}; // null for the first block
    Field<bool> isShowDrawingTools{this, "isShowDrawingTools", true};
    Field<bool> isShowDrawingLayer{this, "isShowDrawingLayer"};

    BlockPointer getWhiteBoardBlockById(const QString &blockId) const;
    // Blocks of different areas can have the same id, so the id of a new layer begins with that of its area.
    QString layerIdPrefix() const { return id + ':'; }
    static QString areaIdOfLayer(const QString &layerId) { return layerId.section(':', 0, -2); }
    bool isDrawnOn() const;

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    // The drawings aren't copied.
    void copyParameters(AbstractShareArea &copy) const override;
    void changed(const QString &field) override;
    QString ownLabel() const override;

private:
    void keepLayers(const std::vector<BlockPointer> &before);
};

} // namespace palvant::share
