#pragma once

#include "platform/widgets/PressCapture.h"

namespace palvant {

// A handle in the lower right corner of a component, to resize the component. It shows while the mouse is
// over the component. The component can't grow beyond the globalArea, or beyond its window if there is no
// globalArea.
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
