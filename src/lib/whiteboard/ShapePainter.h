#pragma once

#include "lib/whiteboard/model/ShapeModel.h"

namespace palvant::whiteboard {

// From the shape's own coordinates to those of the board.
QTransform transformOf(const ShapeModel &shape);

// What the shape covers on the board, its line included. Empty when there is nothing to see, or a value that
// no painter can use.
QRectF boundsOf(const ShapeModel &shape);

// The painter stands in the coordinates of the board. Only shapes that cover anything can be painted.
void paintShape(QPainter &painter, const ShapeModel &shape);
// The same on a picture, quickly.
void paintShape(QImage &picture, const QTransform &view, const ShapeModel &shape);

} // namespace palvant::whiteboard
