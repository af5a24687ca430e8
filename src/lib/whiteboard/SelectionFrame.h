#pragma once

#include "lib/whiteboard/TransformTool.h"
#include "lib/whiteboard/model/ShapeModel.h"

class QPainter;

namespace palvant::whiteboard {

// The selected shape with its handles.
class SelectionFrame {
public:
    // A null pointer removes the frame. If the shape is replaced during a drag by one with the same id, the
    // drag goes on with the new one. With any other shape, the drag is undone.
    void setShape(const ShapePointer &shape);
    const ShapePointer &shape() const { return m_shape; }

    // Takes hold of the handle at this place of the board. Returns false if there is none. The scale is that
    // of the board on the screen.
    bool press(QPointF place, double scale, bool isFinger);
    // Takes hold of the shape itself.
    void hold(QPointF place) { hold({TransformTool::Drag::Move}, place); }
    bool isInFrame(QPointF place) const;
    bool isHeld() const { return m_isHeld; }
    void dragTo(QPointF place, bool isEven);
    // Ends the drag. If it has changed the shape, this returns the changed one, and the shape itself is again
    // as before: others still see it so.
    ShapePointer release();
    // Undoes the drag.
    void takeBack();
    // Call this for a double click. If the registration point is there, it goes to the shape's origin.
    bool resetRegistration(QPointF place, double scale);

    // Paints in the pixels of the widget. The view is the transform from the board to them.
    void paint(QPainter &painter, const QTransform &view) const;
    Qt::CursorShape cursorAt(QPointF place, double scale) const;

private:
    using Handle = TransformTool::Handle;

    void attach();
    void hold(const Handle &handle, QPointF place);
    const QList<Handle> &handles() const;
    const Handle *handleAt(QPointF place, double scale, bool isFinger) const;

    ShapePointer m_shape;
    TransformTool m_tool;
    QTransform m_before;                     // the shape's transform before the drag
    QHash<QString, QPointF> m_registrations; // the registration points of dragged shapes, by shape id
    bool m_isHeld = false;
};

} // namespace palvant::whiteboard
