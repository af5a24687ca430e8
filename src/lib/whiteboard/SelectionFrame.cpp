#include "lib/whiteboard/SelectionFrame.h"

#include "lib/whiteboard/ShapePainter.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <cmath>

namespace palvant::whiteboard {

namespace {

// In design pixels.
constexpr double HANDLE = 12; // half the width of a handle
constexpr double TURN = 36;   // the radius of the arcs around the corners
constexpr double REACH = 22;  // how far from a handle the mouse can take hold of it

double lengthOf(QPointF way) {
    return std::hypot(way.x(), way.y());
}

} // namespace

void SelectionFrame::setShape(const ShapePointer &shape) {
    if (m_isHeld && shape && shape->id == m_shape->id) {
        setTransform(*m_shape, m_before);
        m_shape = shape;
        m_before = transformOf(*shape);
        return setTransform(*shape, m_tool.matrix());
    }
    takeBack();
    m_shape = shape;
    attach();
}

void SelectionFrame::attach() {
    if (!m_shape)
        return;
    const QRectF bounds = ownBoundsOf(*m_shape);
    m_tool.setTarget(bounds, transformOf(*m_shape), m_registrations.value(m_shape->id, bounds.center()));
}

const QList<TransformTool::Handle> &SelectionFrame::handles() const {
    return TransformTool::handles(m_shape->type == ToolsNames::TEXT);
}

bool SelectionFrame::isInFrame(QPointF place) const {
    return m_shape && m_tool.frame().containsPoint(place, Qt::OddEvenFill);
}

const TransformTool::Handle *SelectionFrame::handleAt(QPointF place, double scale, bool isFinger) const {
    const double reach = dp(isFinger ? theme::touch / 2.0 : REACH) / scale;
    const QPolygonF frame = m_tool.frame();
    const double width = lengthOf(frame[1] - frame[0]), height = lengthOf(frame[3] - frame[0]);
    const bool isInside = isInFrame(place);
    const Handle *nearest = nullptr;
    double least = 0;
    for (const Handle &handle : handles()) {
        double mostAway = reach;
        if (handle.drag == TransformTool::Drag::Registration) {
            // The registration point is mostly in the middle, where a finger presses to move the shape.
            if (isFinger || std::max(width, height) < reach)
                continue;
            mostAway = dp(HANDLE) / scale;
        } else if (handle.drag == TransformTool::Drag::Rotate) {
            if (isInside)
                continue;
            mostAway = 2 * reach;
        } else if (isInside) {
            // In a small shape, the handles reach less far inwards, so that the shape itself can be pressed.
            mostAway = std::min(reach, std::min(width, height) / 4);
        }
        const double away = lengthOf(place - m_tool.placeOf(handle));
        // The handles that turn the shape lie under the others.
        const double rank = away + (handle.drag == TransformTool::Drag::Rotate ? 2 * reach : 0);
        if (away <= mostAway && (!nearest || rank < least)) {
            nearest = &handle;
            least = rank;
        }
    }
    return nearest;
}

bool SelectionFrame::press(QPointF place, double scale, bool isFinger) {
    const Handle *handle = m_shape ? handleAt(place, scale, isFinger) : nullptr;
    if (handle)
        hold(*handle, place);
    return handle;
}

void SelectionFrame::hold(const Handle &handle, QPointF place) {
    m_before = transformOf(*m_shape);
    m_tool.press(handle, place);
    m_isHeld = true;
}

void SelectionFrame::dragTo(QPointF place, bool isEven) {
    m_tool.dragTo(place, isEven);
    m_registrations[m_shape->id] = m_tool.registration();
    setTransform(*m_shape, m_tool.matrix());
}

ShapePointer SelectionFrame::release() {
    if (!std::exchange(m_isHeld, false) || m_tool.matrix() == m_before)
        return nullptr;
    const ShapePointer changed = m_shape->copy();
    setTransform(*m_shape, m_before);
    return changed;
}

void SelectionFrame::takeBack() {
    if (!std::exchange(m_isHeld, false))
        return;
    setTransform(*m_shape, m_before);
    attach();
}

bool SelectionFrame::resetRegistration(QPointF place, double scale) {
    const Handle *handle = m_shape ? handleAt(place, scale, false) : nullptr;
    if (!handle || handle->drag != TransformTool::Drag::Registration)
        return false;
    m_registrations[m_shape->id] = {};
    attach();
    return true;
}

void SelectionFrame::paint(QPainter &painter, const QTransform &view) const {
    if (!m_shape)
        return;
    const QPolygonF frame = view.map(m_tool.frame());
    const double half = dp(HANDLE);
    // A dark line with a light edge can be seen on any background.
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(theme::text, dp(3 * theme::line)));
    painter.drawPolygon(frame);
    painter.setPen(QPen(theme::accentPressed, dp(theme::line)));
    painter.drawPolygon(frame);
    if (m_shape->type != ToolsNames::TEXT) {
        // The arcs around the corners show where a drag turns the shape.
        const QPointF middle = frame.boundingRect().center();
        const double radius = dp(TURN);
        for (const QPointF &corner : frame.first(4)) {
            const double away =
                qRadiansToDegrees(std::atan2(middle.y() - corner.y(), corner.x() - middle.x()));
            painter.drawArc(QRectF(corner.x() - radius, corner.y() - radius, 2 * radius, 2 * radius),
                            int((away - 40) * 16), 80 * 16);
        }
    }
    for (const Handle &handle : handles()) {
        const QPointF place = view.map(m_tool.placeOf(handle));
        const QRectF square(place.x() - half, place.y() - half, 2 * half, 2 * half);
        if (handle.drag == TransformTool::Drag::Scale) {
            painter.setPen(QPen(theme::text, dp(theme::line)));
            painter.setBrush(theme::accentPressed);
            painter.drawRect(square);
        } else if (handle.drag == TransformTool::Drag::Registration &&
                   std::max(lengthOf(frame[1] - frame[0]), lengthOf(frame[3] - frame[0])) > 4 * half) {
            painter.setPen(QPen(theme::background, dp(2 * theme::line)));
            painter.setBrush(theme::text);
            painter.drawEllipse(square);
        }
    }
}

Qt::CursorShape SelectionFrame::cursorAt(QPointF place, double scale) const {
    const Handle *handle = m_shape ? handleAt(place, scale, false) : nullptr;
    if (!handle)
        return isInFrame(place) ? Qt::SizeAllCursor : Qt::ArrowCursor;
    if (handle->drag == TransformTool::Drag::Rotate)
        return Qt::PointingHandCursor;
    if (handle->drag == TransformTool::Drag::Registration)
        return Qt::CrossCursor;
    // The cursor has the direction from the middle to the handle, in steps of 45 degrees.
    const QPointF way = m_tool.placeOf(*handle) - m_tool.frame().boundingRect().center();
    static constexpr std::array shapes{Qt::SizeHorCursor, Qt::SizeFDiagCursor, Qt::SizeVerCursor,
                                       Qt::SizeBDiagCursor};
    const int eighth = int(std::lround(std::atan2(way.y(), way.x()) / (M_PI / 4)));
    return shapes[std::size_t(eighth + 4) % 4];
}

} // namespace palvant::whiteboard
