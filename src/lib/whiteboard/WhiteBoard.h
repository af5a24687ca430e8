#pragma once

#include "lib/whiteboard/model/BlockModel.h"

#include <QPointer>

namespace palvant::whiteboard {

// One board: the blocks that its host gives it, the tools, and all that a participant can do there. It
// changes the blocks itself and gives notice of it, so that the host can tell others. What others do, the
// host writes into the blocks: that is shown without a notice.
class WhiteBoard final : public QObject {
    Q_OBJECT

public:
    using Blocks = ObservableList<BlockModel>;
    // Asks the participant, and calls again with `confirmed` if the answer is yes.
    using Confirm = std::function<void(const LayerPointer &)>;

    // With an empty block of its own.
    explicit WhiteBoard(QObject *parent = nullptr);

    // None stands for the own block.
    void setBlockList(Blocks *blocks);
    // A block that isn't there yet is shown when it comes.
    void setActiveBlockId(const QString &blockId);
    const BlockPointer &activeBlock() const { return m_activeBlock; }
    void nextBlock() { goToBlock(1); }
    void prevBlock() { goToBlock(-1); }

    // The one that is shown and drawn on.
    const LayerPointer &activeLayer() const { return m_activeLayer; }
    void setActiveLayer(const LayerPointer &layer);
    void nextLayer() { goToLayer(1); }
    void prevLayer() { goToLayer(-1); }
    void createNewLayer();
    QString layerIdPrefix; // the id of each layer that is added here begins with it
    void removeLayer(const LayerPointer &layer, bool confirmed = false);
    void clearLayer(const LayerPointer &layer, bool confirmed = false);
    Confirm deleteLayerCallBack;
    Confirm deleteAllShapesCallBack;

    // In the order in which they are offered. Their settings are those of the next shape.
    std::array<ToolModel, 9> toolsList;
    ToolModel *activeTool() const { return m_activeTool; }
    // The tool that is active already is put down. Two tools act at once: one clears the layer, one deletes
    // the active shape.
    void setActiveTool(const QString &type);
    void resetTools() { activate(nullptr); }

    // The one last drawn or selected, as long as it is on the active layer.
    ShapePointer activeShape() const;
    void setActiveShape(const ShapePointer &shape);
    // To the layer on which it was begun.
    void addShape(const ShapePointer &shape, const LayerPointer &layer);
    void changeShape(const ShapePointer &shape);
    void deleteActiveShape();

signals:
    // What the participant has done here.
    void newLayerAdded(const palvant::whiteboard::BlockPointer &block,
                       const palvant::whiteboard::LayerPointer &layer);
    void layerRemoved(const palvant::whiteboard::BlockPointer &block,
                      const palvant::whiteboard::LayerPointer &layer);
    void activeLayerChanged(const palvant::whiteboard::BlockPointer &block,
                            const palvant::whiteboard::LayerPointer &layer);
    void layerCleared(const palvant::whiteboard::LayerPointer &layer);
    void shapeAdded(const palvant::whiteboard::LayerPointer &layer,
                    const palvant::whiteboard::ShapePointer &shape);
    void shapeParamChanged(const palvant::whiteboard::LayerPointer &layer,
                           const palvant::whiteboard::ShapePointer &shape);
    void shapeDeleted(const palvant::whiteboard::LayerPointer &layer,
                      const palvant::whiteboard::ShapePointer &shape);
    void activeBlockChanged(const palvant::whiteboard::BlockPointer &block);

    // For views, whoever caused it.
    void layerShown();
    void toolChosen();
    void shapeChosen();

private:
    void followBlocks();
    void followLayer();
    void goToBlock(int way);
    void goToLayer(int way);
    void addLayerTo(const BlockPointer &block);
    void activate(ToolModel *tool);
    // The block that holds the layer, and the layer as it is now.
    std::pair<BlockPointer, LayerPointer> find(const LayerPointer &layer) const;

    Blocks m_ownBlocks;
    QPointer<Blocks> m_blocks;
    QString m_activeBlockId; // as asked for
    BlockPointer m_activeBlock;
    LayerPointer m_activeLayer;
    ToolModel *m_activeTool = nullptr;
    QString m_activeShapeId;
};

} // namespace palvant::whiteboard
