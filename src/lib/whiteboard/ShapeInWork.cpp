#include "lib/whiteboard/ShapeInWork.h"

#include "lib/whiteboard/ShapePainter.h"
#include "lib/whiteboard/Simplify.h"

namespace palvant::whiteboard {

namespace {

constexpr double TOLERANCE = 1.2;

bool isStroke(const ShapeModel &shape) {
    return shape.type == ToolsNames::PEN || shape.type == ToolsNames::MARKER;
}

} // namespace

ShapeInWork::ShapeInWork(const ToolModel &tool, QPointF start, LayerPointer layer, const QSizeF &board)
    : shape(std::make_shared<ShapeModel>(tool, start)), layer(std::move(layer)), m_board(board) {}

// Looks at the upper left corner of the pen's tip. So a stroke can reach beyond the right and the lower edge,
// but not beyond the other two.
bool ShapeInWork::isOnBoard(QPointF point) const {
    const double half = shape->tool.width / 2;
    const QPointF corner = point - QPointF(half, half);
    return corner.x() > 0 && corner.y() > 0 && corner.x() < m_board.width() && corner.y() < m_board.height();
}

QRectF ShapeInWork::drawTo(QPointF point) {
    auto &points = shape->pointsList;
    const QPointF end = point - QPointF(shape->x, shape->y);
    if (!isStroke(*shape)) {
        const QRectF before = boundsOf(*shape);
        points = {{0, 0}, end};
        return before | boundsOf(*shape);
    }
    if (!isOnBoard(point))
        return {};
    if (points.isEmpty())
        points += QPointF();
    points += end;
    const double reach = shape->tool.width / 2 + 1;
    return QRectF(points[points.size() - 2], end)
        .normalized()
        .adjusted(-reach, -reach, reach, reach)
        .translated(shape->x, shape->y);
}

void ShapeInWork::finish() {
    auto &points = shape->pointsList;
    if (isStroke(*shape))
        points = simplify(points, TOLERANCE);
    // The last point of a text is read as the size of its box, so the first one is its upper left corner.
    if (shape->type != ToolsNames::TEXT || points.isEmpty())
        return;
    const QRectF box = QRectF(points[0], points[1]).normalized();
    shape->x += box.x();
    shape->y += box.y();
    points = {{0, 0}, box.bottomRight() - box.topLeft()};
}

} // namespace palvant::whiteboard
