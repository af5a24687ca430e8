#pragma once

#include <QElapsedTimer>
#include <QWidget>

namespace palvant::mobile {

// Shows a picture as a whole or at any larger size. Two fingers or the wheel zoom, and what lies under them
// stays there; a finger or the mouse moves it. No part of the area stays empty that the picture could fill.
class DesktopFrame final : public QWidget {
    Q_OBJECT

public:
    explicit DesktopFrame(QWidget *picture,
                          QWidget *parent = nullptr); // which gets its place, and no touches

    void setPictureSize(QSize pixels); // its own; empty: there is none yet
    void setFitted(bool fitted);       // as a whole, or pixel by pixel
    bool isFitted() const { return m_isFitted; }
    double zoom() const { return m_zoom; } // from the picture's pixels to those of the screen

signals:
    void doubleTapped();

protected:
    bool event(QEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    double fittingZoom() const;
    void zoomTo(double zoom, QPointF from, QPointF to);
    void moveBy(QPointF distance);
    void place();
    void takeTouch(const QTouchEvent &event);
    void tap(QPointF place);

    QWidget *const m_picture;
    QSize m_size;
    bool m_isFitted = true;
    double m_zoom = 1;
    QPointF m_corner; // of the picture, in the area

    QPointF m_last; // of the mouse
    bool m_isTap = false;
    QPointF m_tap; // the one before
    QElapsedTimer m_sinceTap;
};

} // namespace palvant::mobile
