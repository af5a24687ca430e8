#pragma once

#include <QList>
#include <QRectF>
#include <QTransform>

namespace palvant::whiteboard {

// Changes the matrix of a target while the participant drags one of the handles around it. The target has
// bounds in its own coordinates, and the matrix is the transform from there to the board.
class TransformTool {
public:
    enum class Drag { Move, Rotate, Scale, Registration };
    struct Handle {
        Drag drag;
        double u = 0, v = 0;               // its place in the target's bounds, from 0 to 1
        bool isWide = true, isHigh = true; // along which axes it scales
    };
    // Handles that come later in the list lie on top. A text can't be turned, so it has fewer of them.
    static const QList<Handle> &handles(bool isText);

    // The target is scaled and turned around the registration point.
    void setTarget(const QRectF &bounds, const QTransform &matrix, QPointF registration);
    const QTransform &matrix() const { return m_matrix; }
    QPointF registration() const { return m_registration; }

    // Where the handle and the frame are on the board.
    QPointF placeOf(const Handle &handle) const;
    QPolygonF frame() const;

    // Begins a drag of a handle, or of the target itself, at this point of the board. A side that was
    // squeezed to nothing gets a length of 1, so that it can be dragged again.
    void press(const Handle &handle, QPointF point);
    // With `isEven`, both axes are scaled alike, and turns go in steps of 45 degrees.
    void dragTo(QPointF point, bool isEven);

private:
    QTransform scaled(QPointF way, bool isEven) const;
    QTransform rotated(QPointF way, bool isEven) const;

    QRectF m_bounds;
    QTransform m_matrix;
    QPointF m_registration;

    // Kept from the press.
    Handle m_handle;
    QTransform m_base; // the matrix
    QPointF m_offset;  // from the pointer to the middle of a handle that scales
    QPointF m_way;     // from the registration point to the pointer with its offset, on the board
};

} // namespace palvant::whiteboard
