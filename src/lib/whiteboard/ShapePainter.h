#pragma once

#include "lib/whiteboard/model/ShapeModel.h"

namespace palvant::whiteboard {

// The transform from the shape's own coordinates to those of the board. A shape can't be skewed, so
// setTransform() ignores that part.
QTransform transformOf(const ShapeModel &shape);
void setTransform(ShapeModel &shape, const QTransform &transform);

// The rectangle that the shape covers, including the width of its line: first in the shape's own coordinates,
// then on the board. It is empty if there is nothing to see, or if a value is too large to be painted.
QRectF ownBoundsOf(const ShapeModel &shape);
QRectF boundsOf(const ShapeModel &shape);
// Whether a press at this place of the board means the shape. The press may miss a line by `reach`.
bool isNear(const ShapeModel &shape, QPointF place, double reach);

// The painter must use the coordinates of the board, and boundsOf() the shape must not be empty. If a part of
// the board is given, a long stroke is painted only there.
void paintShape(QPainter &painter, const ShapeModel &shape, const QRectF &part = {});
// The same on a picture, but faster. The view is the transform from the board to the picture's pixels.
void paintShape(QImage &picture, const QTransform &view, const ShapeModel &shape);
// Paints a glow along the shape, to show that a press would select it.
void paintGlow(QPainter &painter, const ShapeModel &shape, double width);

QFont fontOf(const ToolModel &tool);
// The distance between the edge of a text's box and its lines.
inline constexpr double TEXT_MARGIN = 2;

} // namespace palvant::whiteboard
