#pragma once

#include "lib/whiteboard/model/BlockModel.h"

#include <QPointer>

namespace palvant::whiteboard {

// One board: the blocks that its host gives it, the tools, and all that a participant can do there. When the
// participant does something, the board changes the blocks and emits a signal, so that the host can tell
// others. What others do, the host writes into the blocks itself. The board shows it, and emits no signal for
// the host.
class WhiteBoard final : public QObject {
    Q_OBJECT

public:
    using Blocks = ObservableList<BlockModel>;
    // Asks the participant. If the answer is yes, it calls the same function again with `confirmed`.
    using Confirm = std::function<void(const LayerPointer &)>;

    // At first the board shows an empty block of its own.
    explicit WhiteBoard(QObject *parent = nullptr);

    // With a null pointer, the board shows its own block.
    void setBlockList(Blocks *blocks);
    // If there is no such block yet, it is shown as soon as it is added.
    void setActiveBlockId(const QString &blockId);
    const BlockPointer &activeBlock() const { return m_activeBlock; }
    void nextBlock() { goToBlock(1); }
    void prevBlock() { goToBlock(-1); }

    // The layer that is shown and drawn on.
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

    // In the order of their buttons. The next shape is drawn with the settings of its tool.
    std::array<ToolModel, 9> toolsList;
    ToolModel *activeTool() const { return m_activeTool; }
    // If the tool is active already, it is put down. Two tools never become active, but act at once: one
    // clears the layer, the other deletes the active shape.
    void setActiveTool(const QString &type);
    void resetTools() { activate(nullptr); }

    // The shape that was drawn or selected last, if it is on the active layer.
    ShapePointer activeShape() const;
    void setActiveShape(const ShapePointer &shape);
    // The layer is the one on which the shape was begun.
    void addShape(const ShapePointer &shape, const LayerPointer &layer);
    // Puts the changed shape in the place of the one with the same id.
    void changeShape(const ShapePointer &changed);
    void deleteActiveShape();

signals:
    // For the host: the participant has done this here.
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

    // For views: emitted also when another participant has caused the change.
    void layerShown();
    void toolChosen();
    void toolSet(); // the active tool has other settings
    void shapeChosen();

private:
    void followBlocks();
    void followLayer();
    void goToBlock(int way);
    void goToLayer(int way);
    void addLayerTo(const BlockPointer &block);
    void activate(ToolModel *tool);
    // Looks for the layer by its id. Returns its block and the object that the block holds now.
    std::pair<BlockPointer, LayerPointer> find(const LayerPointer &layer) const;

    Blocks m_ownBlocks;
    QPointer<Blocks> m_blocks;
    QString m_activeBlockId; // the block that the host wants; it may not be there yet
    BlockPointer m_activeBlock;
    LayerPointer m_activeLayer;
    ToolModel *m_activeTool = nullptr;
    QString m_activeShapeId;
};

} // namespace palvant::whiteboard
