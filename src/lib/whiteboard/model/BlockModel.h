#pragma once

#include "lib/whiteboard/model/LayerModel.h"

namespace palvant::whiteboard {

// One drawing page: a whiteboard, or what is drawn over one page of a document.
class BlockModel final : public WireRecord {
public:
    // With one layer.
    explicit BlockModel(const QString &id = {});

    Field<QString> id{this, "id"};
    ObservableList<LayerModel> layersList;
    // The one that is shown and drawn on. It is in the list, as long as that holds any: where it is taken
    // out, its neighbour follows.
    Field<LayerPointer> activeLayer{this, "activeLayer"};

    LayerPointer getLayerById(const QString &layerId) const;
    QString activeLayerId() const;
    // Whether there is such a layer; without one, nothing changes.
    bool setActiveLayerId(const QString &layerId);

    // A new one at the end, with a number that no layer here has had. Its id begins with the prefix.
    LayerPointer addNewLayer(const QString &idPrefix = {});

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    // The place is where one may have been taken out.
    void layersChanged(qsizetype place);

    int m_lastLayerIndex = 0;
    QString m_missingLayerId; // what was read as the active one of no layers
};

using BlockPointer = std::shared_ptr<BlockModel>;

} // namespace palvant::whiteboard
