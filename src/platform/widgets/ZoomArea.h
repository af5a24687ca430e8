#pragma once

#include <QElapsedTimer>
#include <QScrollBar>
#include <QVariantAnimation>
#include <QWidget>

namespace palvant {

// Room for a page or a picture, which its children paint and which is never lost out of sight. Two fingers
// zoom it and keep what they hold, and one finger moves it. The mouse does the same; where it is the mouse
// that points, its wheel scrolls the page, zooms it only with Ctrl, and bars show which part of it is seen.
class ZoomArea : public QWidget {
    Q_OBJECT

public:
    explicit ZoomArea(QWidget *parent = nullptr);

    // Of the page, in units of its own; without any, there is nothing to zoom.
    void setPageSize(const QSizeF &size);
    // Where all of the page lies in this widget. It may reach beyond.
    const QRectF &place() const { return m_place; }
    // 1 where all of it just fits.
    double scale() const { return m_scale; }
    void setScale(double scale);
    bool isWhole() const;
    // Without it, a page that is smaller than the room is only as large as its own pixels.
    void setEnlarging(bool isEnlarging) { m_isEnlarging = isEnlarging; }
    // As wide as the room, also when that changes.
    void fitWidth();
    // Of the page's own size. Fingers and the wheel go no further than the limits.
    double percent() const;
    void setPercent(double percent);
    void setLimits(double leastPercent, double greatestPercent);
    // It stays as it is, whatever fingers and the mouse do.
    void setFixed(bool isFixed) { m_isFixed = isFixed; }
    // Whether the mouse moves it.
    void setHand(bool hasHand);
    void scrollBy(const QPointF &way);
    void scrollToStart();
    // At which each pixel of the page is one of the screen's.
    double naturalScale() const;
    // Goes there, not at once. What lies at the point stays there as far as it can.
    void zoomTo(double scale, const QPointF &point);

signals:
    void placed();
    void zoomed(); // by the participant, not by a call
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
    QRectF scaledAround(double scale, const QPointF &around) const;
    double allowed(double scale) const;
    // The nearest place at which no room is wasted.
    QRectF settled(QRectF place) const;
    void setPlace(const QRectF &place);
    void showBars();
    void glideTo(const QRectF &place, int milliseconds);

    bool touch(QTouchEvent *event);
    void hold(const Grip &grip);
    void follow(const Grip &grip);
    void letGo();
    void tapped(const QPointF &point);

    QSizeF m_page;
    QRectF m_place;
    double m_scale = 1;
    bool m_isEnlarging = true;
    bool m_fitsWidth = false;
    double m_leastPercent = 0, m_greatestPercent = 0; // 0: without limits of one's own
    bool m_isFixed = false;
    bool m_hasHand = true;
    QScrollBar *m_bars[2]{}; // across and down
    QPoint m_origin;         // of this widget in its window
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
