#pragma once

#include "lib/whiteboard/model/ShapeModel.h"

namespace palvant::whiteboard {

// From the shape's own coordinates to those of the board, and back into the shape. It can't be skewed.
QTransform transformOf(const ShapeModel &shape);
void setTransform(ShapeModel &shape, const QTransform &transform);

// What the shape covers in its own coordinates, its line included, and on the board. Empty when there is
// nothing to see, or a value that no painter can use.
QRectF ownBoundsOf(const ShapeModel &shape);
QRectF boundsOf(const ShapeModel &shape);
// Whether something of it lies that close to a place on the board.
bool isNear(const ShapeModel &shape, QPointF place, double reach);

// The painter stands in the coordinates of the board. Only shapes that cover anything can be painted. Of a
// long stroke, the given part of the board is enough.
void paintShape(QPainter &painter, const ShapeModel &shape, const QRectF &part = {});
// The same on a picture, quickly.
void paintShape(QImage &picture, const QTransform &view, const ShapeModel &shape);
// Lies around a shape that a press would choose.
void paintGlow(QPainter &painter, const ShapeModel &shape, double width);

QFont fontOf(const ToolModel &tool);
// Between the edge of a text's box and its lines.
inline constexpr double TEXT_MARGIN = 2;

} // namespace palvant::whiteboard
