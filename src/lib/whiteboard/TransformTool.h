#pragma once

#include <QList>
#include <QRectF>
#include <QTransform>

namespace palvant::whiteboard {

// Drags on handles around a target, as changes of its matrix. The target has bounds in its own coordinates,
// and the matrix brings them to the board.
class TransformTool {
public:
    enum class Drag { Move, Rotate, Scale, Registration };
    struct Handle {
        Drag drag;
        double u = 0, v = 0;               // its place in the target's bounds, from 0 to 1
        bool isWide = true, isHigh = true; // along which axes it scales
    };
    // Later ones lie on top. A text isn't turned.
    static const QList<Handle> &handles(bool isText);

    // About the registration point, the target is scaled and turned.
    void setTarget(const QRectF &bounds, const QTransform &matrix, QPointF registration);
    const QTransform &matrix() const { return m_matrix; }
    QPointF registration() const { return m_registration; }

    // On the board.
    QPointF placeOf(const Handle &handle) const;
    QPolygonF frame() const;

    // A press on a handle, or on the target itself, and where the pointer is then. What was squeezed to
    // nothing can be taken hold of again.
    void press(const Handle &handle, QPointF point);
    // With `isEven`, both axes are scaled alike, and turns go in steps of 45 degrees.
    void dragTo(QPointF point, bool isEven);

private:
    QTransform scaled(QPointF way, bool isEven) const;
    QTransform rotated(QPointF way, bool isEven) const;

    QRectF m_bounds;
    QTransform m_matrix;
    QPointF m_registration;

    // As they were at the press.
    Handle m_handle;
    QTransform m_base;
    QPointF m_offset; // from the pointer to what it has taken hold of
    QPointF m_way;    // from the registration point to there, on the board
};

} // namespace palvant::whiteboard
