#include "lib/whiteboard/TransformTool.h"

#include <QPolygonF>

#include <cmath>

namespace palvant::whiteboard {

namespace {

// A handle that is closer to the registration point than this, in the target's own units, doesn't scale.
constexpr double SHORTEST_LEVER = 0.1;

// An axis that is shorter than this has no direction any more.
constexpr double NOTHING = 1e-5;

constexpr double PI = 3.14159265358979323846;

double angleOf(QPointF way) {
    return std::atan2(way.y(), way.x());
}

QTransform withoutPlace(const QTransform &matrix) {
    return {matrix.m11(), matrix.m12(), matrix.m21(), matrix.m22(), 0, 0};
}

} // namespace

const QList<TransformTool::Handle> &TransformTool::handles(bool isText) {
    static const QList<Handle> scaling{
        {Drag::Scale, 0.5, 0, false, true},
        {Drag::Scale, 0, 0.5, true, false},
        {Drag::Scale, 1, 0.5, true, false},
        {Drag::Scale, 0.5, 1, false, true},
        {Drag::Scale, 0, 0},
        {Drag::Scale, 0, 1},
        {Drag::Scale, 1, 0},
        {Drag::Scale, 1, 1},
        {Drag::Registration},
    };
    // The handles that rotate lie under those that scale, and reach farther out.
    static const QList<Handle> all =
        QList<Handle>{
            {Drag::Rotate, 0, 0}, {Drag::Rotate, 0, 1}, {Drag::Rotate, 1, 0}, {Drag::Rotate, 1, 1}} +
        scaling;
    return isText ? scaling : all;
}

void TransformTool::setTarget(const QRectF &bounds, const QTransform &matrix, QPointF registration) {
    m_bounds = bounds;
    m_matrix = matrix;
    m_registration = registration;
}

QPointF TransformTool::placeOf(const Handle &handle) const {
    if (handle.drag == Drag::Registration)
        return m_matrix.map(m_registration);
    return m_matrix.map(m_bounds.topLeft() +
                        QPointF(m_bounds.width() * handle.u, m_bounds.height() * handle.v));
}

QPolygonF TransformTool::frame() const {
    return m_matrix.map(QPolygonF(m_bounds));
}

void TransformTool::press(const Handle &handle, QPointF point) {
    QPointF across(m_matrix.m11(), m_matrix.m12()), down(m_matrix.m21(), m_matrix.m22());
    const double width = std::hypot(across.x(), across.y()), height = std::hypot(down.x(), down.y());
    if (width < NOTHING)
        across =
            (height < NOTHING ? QPointF(1, 0) : QPointF(down.y(), -down.x()) / height) / m_bounds.width();
    if (height < NOTHING)
        down =
            (width < NOTHING ? QPointF(0, 1) : QPointF(-across.y(), across.x()) / width) / m_bounds.height();
    m_matrix = {across.x(), across.y(), down.x(), down.y(), m_matrix.dx(), m_matrix.dy()};

    m_handle = handle;
    m_base = m_matrix;
    m_offset = handle.drag == Drag::Scale ? placeOf(handle) - point : QPointF();
    m_way = point + m_offset - m_base.map(m_registration);
}

void TransformTool::dragTo(QPointF point, bool isEven) {
    const QPointF centre = m_base.map(m_registration), way = point + m_offset - centre;
    if (m_handle.drag == Drag::Registration) {
        m_registration = m_base.inverted().map(point);
    } else if (m_handle.drag == Drag::Move) {
        m_matrix = m_base * QTransform::fromTranslate(way.x() - m_way.x(), way.y() - m_way.y());
    } else {
        // The registration point stays where it is.
        m_matrix = m_handle.drag == Drag::Scale ? scaled(way, isEven) : rotated(way, isEven);
        const QPointF place = centre - m_matrix.map(m_registration);
        m_matrix *= QTransform::fromTranslate(place.x(), place.y());
    }
}

QTransform TransformTool::scaled(QPointF way, bool isEven) const {
    const QTransform axes = withoutPlace(m_base), inverted = axes.inverted();
    const QPointF from = inverted.map(m_way), to = inverted.map(way);
    const auto factor = [](bool isScaled, double before, double now) {
        return isScaled && std::abs(before) >= SHORTEST_LEVER ? now / before : 1;
    };
    double x = factor(m_handle.isWide, from.x(), to.x()), y = factor(m_handle.isHigh, from.y(), to.y());
    if (isEven && m_handle.isWide && m_handle.isHigh) {
        const double least = std::min(std::abs(x), std::abs(y));
        x = std::copysign(least, x);
        y = std::copysign(least, y);
    }
    return QTransform::fromScale(x, y) * axes;
}

QTransform TransformTool::rotated(QPointF way, bool isEven) const {
    const double before = angleOf({m_base.m11(), m_base.m12()});
    double turn = angleOf(way) - angleOf(m_way);
    if (isEven) {
        const double now = std::remainder(before + turn, 2 * PI);
        turn = std::floor(now / (PI / 4) + 0.5) * PI / 4 - before;
    }
    return withoutPlace(m_base) * QTransform().rotateRadians(turn);
}

} // namespace palvant::whiteboard
