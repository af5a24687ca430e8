#include "lib/whiteboard/ShapePainter.h"

#include "lib/whiteboard/RoundLine.h"

#include <cmath>

namespace palvant::whiteboard {

namespace {

// Boards and pages are far smaller. The raster engine gives up not much above it.
constexpr double FARTHEST = 1e6;
// Between the edge of a text's box and its lines.
constexpr double TEXT_MARGIN = 2;

QFont fontOf(const ToolModel &tool) {
    static const QHash<QString, QString> generic{
        {"_sans", "sans-serif"}, {"_serif", "serif"}, {"_typewriter", "monospace"}};
    QFont font(generic.value(tool.font, tool.font));
    font.setPixelSize(std::max(1, int(tool.fontSize)));
    font.setHintingPreference(QFont::PreferNoHinting); // lines break alike at any zoom
    return font;
}

QColor colorOf(const ToolModel &tool) {
    QColor color = QColor::fromRgb(tool.color);
    if (tool.type != ToolsNames::TEXT)
        color.setAlphaF(std::clamp(float(tool.alpha), 0.f, 1.f));
    return color;
}

// Its lines, and what they cover. The box gives the width; a text may be longer.
QRectF layOut(QTextLayout &layout, const ShapeModel &shape) {
    QTextOption option;
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    layout.setTextOption(option);
    layout.beginLayout();
    const double width = std::max(1.0, shape.width() - 2 * TEXT_MARGIN);
    double height = 0;
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        line.setLineWidth(width);
        line.setPosition({0, height});
        height += line.height();
    }
    layout.endLayout();
    return layout.boundingRect().translated(TEXT_MARGIN, TEXT_MARGIN);
}

QString linesOf(const ShapeModel &shape) {
    return QString(shape.tool.text)
        .replace("\r\n", "\n")
        .replace('\r', '\n')
        .replace('\n', QChar::LineSeparator);
}

// What the line runs along. Empty until the shape has enough points.
QPainterPath pathOf(const ShapeModel &shape) {
    const auto &points = shape.pointsList;
    QPainterPath path;
    if (points.size() < (shape.type == ToolsNames::LINE ? 1 : 2))
        return path;
    if (shape.type == ToolsNames::RECTANGLE)
        path.addRect(QRectF(points[0], points[1]).normalized());
    else if (shape.type == ToolsNames::ELLIPSE)
        path.addEllipse(QRectF(points[0], points[1]).normalized());
    else {
        if (shape.type != ToolsNames::LINE)
            path.moveTo(points[0]); // a line begins at the origin
        for (const QPointF &point : points)
            path.lineTo(point);
    }
    return path;
}

bool isUsable(const QRectF &bounds) {
    // Written so that no comparison holds for what is not a number.
    return bounds.left() > -FARTHEST && bounds.top() > -FARTHEST && bounds.right() < FARTHEST &&
           bounds.bottom() < FARTHEST;
}

} // namespace

QTransform transformOf(const ShapeModel &shape) {
    return QTransform::fromTranslate(shape.x, shape.y)
        .rotate(shape.rotation)
        .scale(shape.scaleX, shape.scaleY);
}

QRectF boundsOf(const ShapeModel &shape) {
    const ToolModel &tool = shape.tool;
    QRectF bounds;
    if (shape.type == ToolsNames::TEXT) {
        if (tool.text.isEmpty() || !(tool.fontSize > 0 && tool.fontSize < FARTHEST))
            return {};
        QTextLayout layout(linesOf(shape), fontOf(tool));
        bounds = layOut(layout, shape);
    } else {
        const QPainterPath path = pathOf(shape);
        if (path.isEmpty())
            return {};
        const double half = std::max(tool.width, 1.0) / 2;
        bounds = path.controlPointRect().adjusted(-half, -half, half, half);
    }
    if (!isUsable(bounds))
        return {};
    bounds = transformOf(shape).mapRect(bounds);
    return isUsable(bounds) ? bounds : QRectF();
}

void paintShape(QPainter &painter, const ShapeModel &shape) {
    const QTransform board = painter.worldTransform();
    painter.setWorldTransform(transformOf(shape) * board);
    if (shape.type == ToolsNames::TEXT) {
        QTextLayout layout(linesOf(shape), fontOf(shape.tool));
        layOut(layout, shape);
        painter.setPen(colorOf(shape.tool));
        layout.draw(&painter, {TEXT_MARGIN, TEXT_MARGIN});
    } else {
        painter.strokePath(pathOf(shape), QPen(colorOf(shape.tool), std::max(shape.tool.width, 0.0),
                                               Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    }
    painter.setWorldTransform(board);
}

void paintShape(QImage &picture, const QTransform &view, const ShapeModel &shape) {
    if (shape.type == ToolsNames::TEXT || std::abs(shape.scaleX) != std::abs(shape.scaleY)) {
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setWorldTransform(view);
        return paintShape(painter, shape);
    }
    const double width =
        std::max(shape.tool.width * std::abs(shape.scaleX) * std::hypot(view.m11(), view.m12()), 1.0);
    for (const QPolygonF &line : pathOf(shape).toSubpathPolygons(transformOf(shape) * view))
        paintRoundLine(picture, line, width, colorOf(shape.tool));
}

} // namespace palvant::whiteboard
