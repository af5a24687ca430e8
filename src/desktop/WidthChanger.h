#pragma once

#include "platform/widgets/PressCapture.h"

namespace palvant::desktop {

// The left or right edge of a panel, with which the participant changes the panel's width. While the mouse is
// pressed, a line follows it; the panel gets its new width when the mouse is let go.
class WidthChanger final : public QWidget {
    Q_OBJECT

public:
    WidthChanger(QWidget *container, int leastWidth, int greatestWidth);

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    bool isAtLeft() const;
    int widthFor(const QPointF &globalPoint) const;
    void drawLine(int width);

    QWidget *const m_container;
    const int m_leastWidth;
    const int m_greatestWidth;
    QPointer<QWidget> m_line;
    PressCapture m_press{this};
};

} // namespace palvant::desktop
