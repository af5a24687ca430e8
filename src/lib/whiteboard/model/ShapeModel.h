#pragma once

#include "lib/whiteboard/model/ToolModel.h"

namespace palvant::whiteboard {

// One shape on a layer. It announces nothing: a shape that another participant changes is replaced.
class ShapeModel final : public WireRecord {
public:
    // To be read.
    ShapeModel() = default;
    // A new one, begun at that place of the board.
    ShapeModel(const ToolModel &tool, QPointF at);

    QString type;
    QString id;
    double x = 0, y = 0;
    double rotation = 0; // in degrees, about the origin
    double scaleX = 1, scaleY = 1;
    double depth = 0;
    ToolModel tool;
    // Its form, from its origin on, before it is turned and scaled. The stroke of a pen or marker; the start
    // and the end of a line; two opposite corners of all others.
    QList<QPointF> pointsList;

    // How far the form reaches right and down from the origin.
    double width() const;
    double height() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return tool.text; }
};

using ShapePointer = std::shared_ptr<ShapeModel>;

} // namespace palvant::whiteboard
