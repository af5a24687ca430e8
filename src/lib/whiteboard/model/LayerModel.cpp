#include "lib/whiteboard/model/LayerModel.h"

#include "lib/texts/Resource.h"
#include "lib/utils/Utils.h"

namespace palvant::whiteboard {

LayerModel::LayerModel() {
    id = Utils::newId();
}

QString LayerModel::name() const {
    return text("share", "labelLayerName") + ' ' + QString::number(index);
}

ShapePointer LayerModel::getShapeById(const QString &shapeId) const {
    return shapesList.find([&](const ShapeModel &shape) { return shape.id == shapeId; });
}

void LayerModel::write(ParamsReader &out) const {
    out.writeString(id);
    out.writeInt(index);
    out.writeString(name());
    out.writeArray(shapesList);
}

void LayerModel::read(ParamsReader &in) {
    const QString readId = in.readString();
    const int readIndex = in.readInt();
    in.readString(); // the name in the writer's language
    const auto shapes = in.readArray<ShapeModel>();
    id = readId;
    index = readIndex;
    shapesList.assign(shapes);
}

} // namespace palvant::whiteboard
