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
    // Blocks of different areas can have the same id. So the id of a layer that is added here begins with 24
    // characters that follow from the area's id. It looks like all other ids, since servers may rely on that.
    const QString &layerIdPrefix() const { return m_layerIdPrefix; }
    bool isHomeOf(const QString &layerId) const { return layerId.startsWith(m_layerIdPrefix); }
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
    void followId();
    void keepLayers(const std::vector<BlockPointer> &before);

    QString m_layerIdPrefix;
};

} // namespace palvant::share
