#pragma once

#include "lib/whiteboard/ShapesPicture.h"
#include "lib/whiteboard/WhiteBoard.h"

#include <QWidget>

namespace palvant::whiteboard {

// Shows the active layer of its board. It can lie over a page: it has no ground of its own.
class WhiteBoardView : public QWidget {
    Q_OBJECT

public:
    // A plain whiteboard, in drawing units.
    static constexpr QSizeF PLAIN{800, 600};

    explicit WhiteBoardView(QWidget *parent = nullptr);

    WhiteBoard board;

    // Where the whole board lies in this widget, and how many drawing units it is wide. It may reach beyond
    // the widget. Until this is called, a plain whiteboard is fitted into the widget.
    void place(const QRectF &area, double unitsWide = PLAIN.width());
    const QRectF &area() const { return m_area; }
    // The board painted to the end, where thousands of shapes would still be on their way.
    void finish() { m_picture.finish(); }

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void fit();

    ShapesPicture m_picture;
    QRectF m_area;
    double m_scale = 1;
    bool m_isPlaced = false;
};

} // namespace palvant::whiteboard
