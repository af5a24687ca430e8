#pragma once

#include "lib/records/ObservableList.h"
#include "lib/whiteboard/model/ShapeModel.h"

namespace palvant::whiteboard {

// One layer of a block.
class LayerModel final : public WireRecord {
public:
    LayerModel();

    Field<QString> id{this, "id"};
    Field<int> index{this, "index"};       // its number within the block
    ObservableList<ShapeModel> shapesList; // later ones lie on top

    // In the present language.
    QString name() const;
    ShapePointer getShapeById(const QString &shapeId) const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return name(); }
};

using LayerPointer = std::shared_ptr<LayerModel>;

} // namespace palvant::whiteboard
