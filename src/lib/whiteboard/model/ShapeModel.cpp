#include "lib/whiteboard/model/ShapeModel.h"

#include "lib/utils/Utils.h"

#include <cmath>

namespace palvant::whiteboard {

namespace {

constexpr QSizeF SMALLEST_TEXT(30, 15);

} // namespace

ShapeModel::ShapeModel(const ToolModel &tool, QPointF at)
    : type(tool.type), id(Utils::newId()), x(at.x()), y(at.y()), tool(tool) {}

ShapePointer ShapeModel::copy() const {
    ParamsReader values;
    values.writeObject(*this);
    return values.readObject<ShapeModel>();
}

double ShapeModel::width() const {
    double width = type == ToolsNames::TEXT ? SMALLEST_TEXT.width() : 0;
    for (const QPointF &point : pointsList)
        width = std::max(width, point.x());
    return width;
}

double ShapeModel::height() const {
    double height = type == ToolsNames::TEXT ? SMALLEST_TEXT.height() : 0;
    for (const QPointF &point : pointsList)
        height = std::max(height, point.y());
    return height;
}

void ShapeModel::write(ParamsReader &out) const {
    out.writeString(classTag("shapes.WhiteBoard%1ShapeModel", type));
    out.writeString(type);
    out.writeString(id);
    out.writeNumber(x);
    out.writeNumber(y);
    out.writeNumber(width());
    out.writeNumber(rotation);
    out.writeNumber(height());
    out.writeNumber(scaleX);
    out.writeNumber(scaleY);
    out.writeInt(toInteger(std::trunc(depth)).value_or(0));
    out.writeObject(tool);
    out.writeInt(int(pointsList.size()));
    for (const QPointF &point : pointsList) {
        out.writeNumber(point.x());
        out.writeNumber(point.y());
    }
}

void ShapeModel::read(ParamsReader &in) {
    in.readString();
    type = in.readString();
    if (!ToolModel::draws(type))
        throw ArgumentError("Unknown kind of shape: " + type);
    id = in.readString();
    x = in.readNumber();
    y = in.readNumber();
    in.readNumber(); // the width and the height follow from the points
    rotation = in.readNumber();
    in.readNumber();
    scaleX = in.readNumber();
    scaleY = in.readNumber();
    depth = in.readNumber();
    tool.read(in);
    const int count = in.readInt();
    pointsList.clear();
    pointsList.reserve(std::clamp<qsizetype>(count, 0, in.valuesLeft() / 2));
    for (int i = 0; i < count; ++i) {
        const double pointX = in.readNumber();
        pointsList.emplaceBack(pointX, in.readNumber());
    }
}

} // namespace palvant::whiteboard
