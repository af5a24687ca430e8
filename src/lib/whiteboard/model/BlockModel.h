#pragma once

#include "lib/whiteboard/model/LayerModel.h"

namespace palvant::whiteboard {

// One drawing page: a whiteboard, or what is drawn over one page of a document.
class BlockModel final : public WireRecord {
public:
    // A new block has one layer.
    explicit BlockModel(const QString &id = {});

    Field<QString> id{this, "id"};
    ObservableList<LayerModel> layersList;
    // The layer that is shown and drawn on. When it is removed from the list, the layer next to it becomes
    // active. Without layers, it is a null pointer.
    Field<LayerPointer> activeLayer{this, "activeLayer"};

    LayerPointer getLayerById(const QString &layerId) const;
    QString activeLayerId() const;
    // Returns false, and changes nothing, if there is no such layer.
    bool setActiveLayerId(const QString &layerId);

    // Adds a layer at the end, with a number that this block hasn't used yet. Its id begins with the prefix,
    // and is as long as any other.
    LayerPointer addNewLayer(const QString &idPrefix = {});

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    // `place` is where a layer may have been removed.
    void layersChanged(qsizetype place);

    int m_lastLayerIndex = 0;
    QString m_missingLayerId; // the id of the active layer as it was read, if there is no such layer
};

using BlockPointer = std::shared_ptr<BlockModel>;

} // namespace palvant::whiteboard
