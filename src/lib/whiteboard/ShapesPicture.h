#pragma once

#include "lib/whiteboard/model/LayerModel.h"

#include <QDeadlineTimer>
#include <QTimer>

namespace palvant::whiteboard {

// The finished shapes of a layer as one picture, which is kept. A new shape is painted onto it. Where a shape
// goes or changes, and when the view moves, the rest is painted anew, bit by bit, so that nobody waits for
// thousands of shapes: until then, the picture is shown as it was.
class ShapesPicture final : public QObject {
    Q_OBJECT

public:
    explicit ShapesPicture(QObject *parent = nullptr);

    void setLayer(const LayerPointer &layer);
    // From the board to the pixels of a picture of this size.
    void setView(const QTransform &view, const QSize &size);
    const QTransform &view() const { return m_view; }

    // One shape of the list can be taken out of the picture while it is changed: then it is painted as it is
    // at the moment, over all others.
    void lift(const ShapePointer &shape);

    // In pixels of the picture.
    void paint(QPainter &painter);
    // What is new is painted now, and not in a moment, unless it is too much.
    void catchUp();
    void finish() { work(QDeadlineTimer::Forever); }

    // The topmost shape that lies that close to a place on the board.
    ShapePointer shapeAt(QPointF place, double reach);

signals:
    // Something is to be painted, within these pixels.
    void changed(const QRect &part);

private:
    struct Item {
        const ShapeModel *shape;
        std::optional<QRectF> bounds; // on the board, once they were needed
    };
    struct Canvas {
        QImage image;
        QTransform view;
        qsizetype painted = 0; // so many of the items are on it
    };

    // What is shown can stay until the new shapes are painted.
    void reset(bool keepsPicture);
    void inserted(qsizetype first, qsizetype count);
    void removed(qsizetype first, qsizetype count);
    Item *itemOf(const ShapePointer &shape);
    const QRectF &boundsOf(Item &item);

    void work(QDeadlineTimer deadline);
    bool isDone() const;
    bool isAll(const Canvas &canvas) const { return canvas.painted >= qsizetype(m_items.size()); }
    static Canvas blank(const QTransform &view, const QSize &size);
    // Gives what it has touched.
    QRect paintOn(Canvas &canvas, const QDeadlineTimer &deadline);
    void beginNext();
    void showNext();

    LayerPointer m_layer;
    std::vector<Item> m_items; // as in its list
    QTransform m_view;
    QSize m_size{0, 0};

    Canvas m_shown;
    // Takes the place of the shown one, or of the part of it that begins there.
    std::optional<Canvas> m_next;
    std::optional<QPoint> m_nextPlace;
    std::vector<QRectF> m_stale; // parts of the board that are to be painted anew

    ShapePointer m_lifted;
    ShapePointer m_landing; // put back, and not in the picture yet
    QTimer m_timer{this};
};

} // namespace palvant::whiteboard
