#pragma once

#include "lib/whiteboard/TransformTool.h"
#include "lib/whiteboard/model/ShapeModel.h"

class QPainter;

namespace palvant::whiteboard {

// The selected shape with its handles.
class SelectionFrame {
public:
    // None takes the handles away. A shape that was read again goes on where the one with the same id was,
    // also in the middle of a drag; a drag that ends here is taken back.
    void setShape(const ShapePointer &shape);
    const ShapePointer &shape() const { return m_shape; }

    // Takes hold of the handle at this place of the board, if there is one. The scale is that of the board on
    // the screen.
    bool press(QPointF place, double scale, bool isFinger);
    // Takes hold of the shape itself.
    void hold(QPointF place) { hold({TransformTool::Drag::Move}, place); }
    bool isInFrame(QPointF place) const;
    bool isHeld() const { return m_isHeld; }
    void dragTo(QPointF place, bool isEven);
    // Whether the drag has changed the shape.
    bool release();
    void takeBack();
    // A double click on the registration point brings it to the shape's origin.
    bool resetRegistration(QPointF place, double scale);

    // In the pixels of the widget, to which the view brings the board.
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
    QTransform m_before;                     // of the drag
    QHash<QString, QPointF> m_registrations; // those that were moved, by shape
    bool m_isHeld = false;
};

} // namespace palvant::whiteboard
