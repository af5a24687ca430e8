#include "lib/whiteboard/ShapePainter.h"

#include "lib/whiteboard/RoundLine.h"
#include "platform/widgets/LongText.h"

#include <cmath>

namespace palvant::whiteboard {

namespace {

// Shapes that reach farther aren't painted. Boards are far smaller, and Qt fails with values not much larger.
constexpr double FARTHEST = 1e6;
constexpr double LARGEST_FONT = 5000;
constexpr QColor GLOW(0, 255, 0, 90);

QColor colorOf(const ToolModel &tool) {
    QColor color = QColor::fromRgb(tool.color);
    if (tool.type != ToolsNames::TEXT)
        color.setAlphaF(std::clamp(float(tool.alpha), 0.f, 1.f));
    return color;
}

// Breaks the text into lines as wide as the shape's box, and returns what they cover. This may be higher than
// the box.
QRectF layOut(QTextLayout &layout, const ShapeModel &shape) {
    QTextOption option;
    option.setWrapMode(wrapModeFor(layout.text()));
    layout.setTextOption(option);
    layout.setFont(fontFor(layout.text(), layout.font()));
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
    return shownPart(shape.tool.text)
        .replace("\r\n", "\n")
        .replace('\r', '\n')
        .replace('\n', QChar::LineSeparator);
}

// Returns false also for NaN, because every comparison with it is false.
bool isUsable(QPointF point) {
    return std::abs(point.x()) < FARTHEST && std::abs(point.y()) < FARTHEST;
}

bool isUsable(const QRectF &bounds) {
    return isUsable(bounds.topLeft()) && isUsable(bounds.bottomRight());
}

// The path along which the shape's line is painted. It is empty until the shape has enough points.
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

// The pieces of a stroke that pass through a part of the shape's own coordinates.
QPainterPath pathOf(const QList<QPointF> &stroke, const QRectF &part) {
    QPainterPath path;
    for (qsizetype i = 1; i < stroke.size(); ++i) {
        const auto [left, right] = std::minmax({stroke[i - 1].x(), stroke[i].x()});
        const auto [top, bottom] = std::minmax({stroke[i - 1].y(), stroke[i].y()});
        if (right < part.left() || left > part.right() || bottom < part.top() || top > part.bottom())
            continue;
        if (path.isEmpty() || path.currentPosition() != stroke[i - 1])
            path.moveTo(stroke[i - 1]);
        path.lineTo(stroke[i]);
    }
    return path;
}

QPen roundPen(const QColor &color, double width) {
    return {color, std::max(width, 0.0), Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin};
}

QPen penOf(const ToolModel &tool) {
    return roundPen(colorOf(tool), tool.width);
}

} // namespace

QFont fontOf(const ToolModel &tool) {
    static const QHash<QString, QString> generic{
        {"_sans", "sans-serif"}, {"_serif", "serif"}, {"_typewriter", "monospace"}};
    QFont font(generic.value(tool.font, tool.font));
    font.setPixelSize(std::max(1, int(tool.fontSize)));
    font.setHintingPreference(QFont::PreferNoHinting); // so that lines break at the same words at any zoom
    return font;
}

QTransform transformOf(const ShapeModel &shape) {
    return QTransform::fromTranslate(shape.x, shape.y)
        .rotate(shape.rotation)
        .scale(shape.scaleX, shape.scaleY);
}

void setTransform(ShapeModel &shape, const QTransform &transform) {
    const QPointF across(transform.m11(), transform.m12()), down(transform.m21(), transform.m22());
    shape.x = transform.dx();
    shape.y = transform.dy();
    shape.scaleX = std::hypot(across.x(), across.y());
    shape.scaleY = std::copysign(std::hypot(down.x(), down.y()), transform.determinant());
    // If one side was squeezed to nothing, the other one gives the rotation.
    if (shape.scaleX > 0)
        shape.rotation = qRadiansToDegrees(std::atan2(across.y(), across.x()));
    else if (shape.scaleY != 0)
        shape.rotation = qRadiansToDegrees(std::atan2(-down.x(), down.y()));
}

QRectF ownBoundsOf(const ShapeModel &shape) {
    const ToolModel &tool = shape.tool;
    if (!std::ranges::all_of(shape.pointsList, [](QPointF point) { return isUsable(point); }))
        return {};
    if (shape.type == ToolsNames::TEXT) {
        if (tool.text.isEmpty() || !(tool.fontSize > 0 && tool.fontSize < LARGEST_FONT))
            return {};
        QTextLayout layout(linesOf(shape), fontOf(tool));
        return layOut(layout, shape);
    }
    const QPainterPath path = pathOf(shape);
    const double half = std::max(tool.width, 1.0) / 2;
    return path.isEmpty() || !(half < FARTHEST) ? QRectF()
                                                : path.controlPointRect().adjusted(-half, -half, half, half);
}

QRectF boundsOf(const ShapeModel &shape) {
    const QRectF bounds = ownBoundsOf(shape);
    const QRectF onBoard = transformOf(shape).mapRect(bounds);
    return bounds.isEmpty() || !isUsable(onBoard) ? QRectF() : onBoard;
}

bool isNear(const ShapeModel &shape, QPointF place, double reach) {
    const QTransform transform = transformOf(shape);
    if (shape.type == ToolsNames::TEXT)
        return transform.map(QPolygonF(ownBoundsOf(shape))).containsPoint(place, Qt::OddEvenFill);
    QPainterPathStroker line;
    line.setCapStyle(Qt::RoundCap);
    line.setWidth(shape.tool.width * std::max(std::abs(shape.scaleX), std::abs(shape.scaleY)) + 2 * reach);
    return line.createStroke(transform.map(pathOf(shape))).contains(place);
}

void paintShape(QPainter &painter, const ShapeModel &shape, const QRectF &part) {
    const QTransform board = painter.worldTransform(), own = transformOf(shape);
    painter.setWorldTransform(own * board);
    if (shape.type == ToolsNames::TEXT) {
        QTextLayout layout(linesOf(shape), fontOf(shape.tool));
        layOut(layout, shape);
        painter.setPen(colorOf(shape.tool));
        layout.draw(&painter, {TEXT_MARGIN, TEXT_MARGIN});
    } else if (part.isEmpty() || shape.pointsList.size() < 3) {
        painter.strokePath(pathOf(shape), penOf(shape.tool));
    } else {
        const double reach = shape.tool.width;
        painter.strokePath(
            pathOf(shape.pointsList, own.inverted().mapRect(part).adjusted(-reach, -reach, reach, reach)),
            penOf(shape.tool));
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

void paintGlow(QPainter &painter, const ShapeModel &shape, double width) {
    const QTransform transform = transformOf(shape);
    if (shape.type == ToolsNames::TEXT) {
        painter.setPen(roundPen(GLOW, width));
        painter.drawPolygon(transform.map(QPolygonF(ownBoundsOf(shape))));
    } else {
        const double scale = std::max(std::abs(shape.scaleX), std::abs(shape.scaleY));
        painter.strokePath(transform.map(pathOf(shape)),
                           roundPen(GLOW, shape.tool.width * scale + 2 * width));
    }
}

} // namespace palvant::whiteboard
