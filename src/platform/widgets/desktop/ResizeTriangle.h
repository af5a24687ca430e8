#pragma once

#include "platform/widgets/PressCapture.h"

namespace palvant {

// Resizes a component by its lower right corner, no smaller than it may be, and within the globalArea:
// without one within its window. Seen while the mouse is over the component.
class ResizeTriangle : public QWidget {
    Q_OBJECT

public:
    explicit ResizeTriangle(QWidget *resizableObject);

    QPointer<QWidget> globalArea;

signals:
    void startCustomResize();
    void stopCustomResize();

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void place();
    void endResize();

    QWidget *const m_object;
    QSize m_size;
    QPointF m_from;
    PressCapture m_press{this};
};

} // namespace palvant
