#pragma once

#include <QList>
#include <QPointF>

namespace palvant::whiteboard {

// Leaves out points of a stroke that are close to the one before, or close to the straight line between two
// others.
QList<QPointF> simplify(const QList<QPointF> &points, double tolerance);

} // namespace palvant::whiteboard
