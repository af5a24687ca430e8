#pragma once

#include <QElapsedTimer>
#include <QVariantAnimation>
#include <QWidget>

namespace palvant {

// Room for a page or a picture, which its children paint and which is never lost out of sight. Two fingers
// zoom it and keep what they hold, and one finger moves it. The mouse and its wheel do the same.
class ZoomArea : public QWidget {
    Q_OBJECT

public:
    explicit ZoomArea(QWidget *parent = nullptr);

    // Of the page. Only its proportions count; without any, there is nothing to zoom.
    void setPageSize(const QSizeF &size);
    // Where all of the page lies in this widget. It may reach beyond.
    const QRectF &place() const { return m_place; }
    // 1 where all of it just fits.
    double scale() const { return m_scale; }
    void setScale(double scale);
    bool isWhole() const;
    // At which each pixel of the page is one of the screen's.
    double naturalScale() const;
    // Goes there, not at once. What lies at the point stays there as far as it can.
    void zoomTo(double scale, const QPointF &point);

signals:
    void placed();
    void doubleTapped(const QPointF &point);
    // The page that fits was pushed away: 1 for the next one, -1 for the one before.
    void swiped(int way);

protected:
    bool event(QEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    struct Grip {
        QPointF middle; // of the fingers
        double spread = 0;
        int fingers = 0;
    };

    QRectF scaled(double scale) const; // in the middle
    QRectF zoomed(double scale, const QPointF &around) const;
    // The nearest place at which no room is wasted.
    QRectF settled(QRectF place) const;
    void setPlace(const QRectF &place);
    void glideTo(const QRectF &place, int milliseconds);

    bool touch(QTouchEvent *event);
    void hold(const Grip &grip);
    void follow(const Grip &grip);
    void letGo();
    void tapped(const QPointF &point);

    QSizeF m_page;
    QRectF m_place;
    double m_scale = 1;
    QPoint m_origin; // of this widget in its window
    QVariantAnimation m_glide;

    Grip m_grip;
    QRectF m_free; // the place that the fingers ask for
    QPointF m_start;
    QPointF m_speed; // pixels in a millisecond
    bool m_isTap = false;
    bool m_isSecondTap = false;
    QElapsedTimer m_sinceStart, m_sinceMove, m_sinceTap;
    QPointF m_lastTap;
};

} // namespace palvant
