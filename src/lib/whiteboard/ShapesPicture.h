#pragma once

#include "lib/whiteboard/model/LayerModel.h"

#include <QDeadlineTimer>
#include <QTimer>

namespace palvant::whiteboard {

// Keeps the finished shapes of a layer as one picture. A new shape is painted onto it. When a shape goes or
// changes, or when the view moves, the parts concerned are painted anew, bit by bit, so that nobody has to
// wait for thousands of shapes. Until that is done, the old picture is shown.
class ShapesPicture final : public QObject {
    Q_OBJECT

public:
    explicit ShapesPicture(QObject *parent = nullptr);

    void setLayer(const LayerPointer &layer);
    // `view` is the transform from the board to the pixels of the picture, and `size` the picture's size.
    void setView(const QTransform &view, const QSize &size);
    const QTransform &view() const { return m_view; }

    // Takes one shape out of the picture while the participant changes it. It is then painted over all
    // others, as it is at that moment. With a null pointer, it goes back into the picture.
    void lift(const ShapePointer &shape);

    // The painter must use the pixels of the picture.
    void paint(QPainter &painter);
    // Paints now what is new, as far as that takes only a few milliseconds. The rest follows later.
    void catchUp();
    // Paints everything now.
    void finish() { work(QDeadlineTimer::Forever); }

    // The topmost shape that a press at this place of the board means. The press may miss a line by `reach`.
    ShapePointer shapeAt(QPointF place, double reach);

signals:
    // The picture has changed within these pixels.
    void changed(const QRect &part);

private:
    struct Item {
        const ShapeModel *shape;
        std::optional<QRectF> bounds; // on the board; computed when they are first needed
    };
    struct Canvas {
        QImage image;
        QTransform view;
        qsizetype painted = 0; // how many of the items are on it, from the first one on
    };

    // With `keepsPicture`, the old picture is shown until the new one is ready.
    void reset(bool keepsPicture);
    void inserted(qsizetype first, qsizetype count);
    void removed(qsizetype first, qsizetype count);
    Item *itemOf(const ShapePointer &shape);
    const QRectF &boundsOf(Item &item);

    void work(QDeadlineTimer deadline);
    bool isDone() const;
    bool isAll(const Canvas &canvas) const { return canvas.painted >= qsizetype(m_items.size()); }
    static Canvas blank(const QTransform &view, const QSize &size);
    // Paints until the deadline, and returns the pixels that have changed.
    QRect paintOn(Canvas &canvas, const QDeadlineTimer &deadline);
    void beginNext();
    void showNext();

    LayerPointer m_layer;
    std::vector<Item> m_items; // in the order of the layer's list
    QTransform m_view;
    QSize m_size{0, 0};

    Canvas m_shown;
    // The picture in work. When it is ready, it replaces the shown one, or only the part of it that begins at
    // m_nextPlace.
    std::optional<Canvas> m_next;
    std::optional<QPoint> m_nextPlace;
    std::vector<QRectF> m_stale; // parts of the board that have to be painted anew

    ShapePointer m_lifted;
    ShapePointer m_landing; // was lifted before, and isn't in the picture again yet
    QTimer m_timer{this};
};

} // namespace palvant::whiteboard
