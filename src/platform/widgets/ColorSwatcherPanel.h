#pragma once

#include <QWidget>

namespace palvant {

// 240 colours in a grid. The colour under the mouse or finger has a frame, and its six digits are shown. A
// click selects it; so does a finger that slides there and then lets go. The top byte of each colour is 0xFF.
class ColorSwatcherPanel : public QWidget {
    Q_OBJECT

public:
    static constexpr int COLUMNS = 20, ROWS = 12;
    static QRgb colorAt(int column, int row);

    explicit ColorSwatcherPanel(QWidget *parent = nullptr);

    QRgb selectedColor() const { return m_selectedColor; }
    void setSelectedColor(QRgb color) { m_selectedColor = color; }

    QSize sizeHint() const override;
    int heightForWidth(int width) const override;

signals:
    void hovered(QRgb color);
    void selected(QRgb color);

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override { hover(event->position()); }
    void mouseMoveEvent(QMouseEvent *event) override { hover(event->position()); }
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    void hover(QPointF place);
    void mark(QPoint cell);
    void select();
    // The distance from one cell to the next.
    int pitch(int width) const;

    QRgb m_selectedColor = 0;
    QPoint m_cell{-1, -1}; // the marked one
};

} // namespace palvant
