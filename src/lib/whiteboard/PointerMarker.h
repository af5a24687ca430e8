#pragma once

#include <QWidget>

namespace palvant::whiteboard {

// A mark that a participant drags over a board, also beyond its edges. While the mark is held, its tip is
// shown beside it.
class PointerMarker final : public QWidget {
    Q_OBJECT

public:
    explicit PointerMarker(QWidget *parent = nullptr);

    void setTip(QWidget *tip);
    QSize sizeHint() const override;

signals:
    // The participant has released the mark at this place.
    void moved(const QPoint &place);

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void showTip(bool shown);

    QPoint m_grabbed;
    QWidget *m_tip = nullptr;
};

} // namespace palvant::whiteboard
