#pragma once

#include <QList>
#include <QPointF>

namespace palvant::whiteboard {

// Thins a stroke: of points that lie close together one stays, and those that lie on the way between two
// others go.
QList<QPointF> simplify(const QList<QPointF> &points, double tolerance);

} // namespace palvant::whiteboard
