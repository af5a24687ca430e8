#pragma once

#include "lib/whiteboard/model/ToolModel.h"

namespace palvant::whiteboard {

// One shape on a layer. It doesn't announce changes: when another participant changes a shape, the list gets
// a new object for it.
class ShapeModel final : public WireRecord {
public:
    // An empty shape, for read().
    ShapeModel() = default;
    // A shape that the participant begins at this place of the board.
    ShapeModel(const ToolModel &tool, QPointF at);

    std::shared_ptr<ShapeModel> copy() const;

    QString type;
    QString id;
    double x = 0, y = 0;
    double rotation = 0; // in degrees, around (x, y)
    double scaleX = 1, scaleY = 1;
    double depth = 0;
    ToolModel tool;
    // The points of the shape, measured from (x, y), before it is turned and scaled. A pen or marker has all
    // points of its stroke, a line its start and its end, and every other shape two opposite corners.
    QList<QPointF> pointsList;

    // How far the points reach to the right and down.
    double width() const;
    double height() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return tool.text; }
};

using ShapePointer = std::shared_ptr<ShapeModel>;

} // namespace palvant::whiteboard
