#pragma once

#include <QElapsedTimer>
#include <QScrollBar>
#include <QVariantAnimation>
#include <QWidget>

namespace palvant {

// Shows a page or a picture, which its children paint, and lets the participant zoom and move it. The page
// can never be moved out of sight. One finger moves it, two fingers zoom it around the place that they hold.
// The mouse can move it, too. At a computer, the wheel scrolls, Ctrl and the wheel zoom, and scroll bars show
// which part is in sight.
class ZoomArea : public QWidget {
    Q_OBJECT

public:
    explicit ZoomArea(QWidget *parent = nullptr);

    // The size of the page in its own units. With an empty size there is nothing to zoom.
    void setPageSize(const QSizeF &size);
    // The place of the whole page in this widget. It can be larger than the widget.
    const QRectF &place() const { return m_place; }
    // At 1, the whole page just fits.
    double scale() const { return m_scale; }
    void setScale(double scale);
    bool isWhole() const;
    // If this is off, a page that is smaller than the widget isn't made larger than its own pixels.
    void setEnlarging(bool isEnlarging) { m_isEnlarging = isEnlarging; }
    // Makes the page as wide as the widget, also after the widget's width has changed.
    void fitWidth();
    // The zoom in per cent of the page's own size. Fingers and the wheel stay within the limits.
    double percent() const;
    void setPercent(double percent);
    void setLimits(double leastPercent, double greatestPercent);
    // A fixed page can't be moved or zoomed by fingers or the mouse.
    void setFixed(bool isFixed) { m_isFixed = isFixed; }
    // Whether the mouse can drag the page.
    void setHand(bool hasHand);
    void scrollBy(const QPointF &way);
    void scrollToStart();
    // The scale at which each pixel of the page is a pixel of the screen.
    double naturalScale() const;
    // Zooms smoothly. What lies at the point stays there if possible.
    void zoomTo(double scale, const QPointF &point);

signals:
    void placed();
    void zoomed(); // by the participant, not by a call
    void doubleTapped(const QPointF &point);
    // A page that fits whole was swiped to a side: 1 asks for the next page, -1 for the one before.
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
        QPointF middle; // between the fingers
        double spread = 0;
        int fingers = 0;
    };

    QRectF scaled(double scale) const; // in the middle
    QRectF scaledAround(double scale, const QPointF &around) const;
    double allowed(double scale) const;
    // The nearest place at which the page leaves no room empty that it could fill.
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
    double m_leastPercent = 0, m_greatestPercent = 0; // 0: setLimits() was not called
    bool m_isFixed = false;
    bool m_hasHand = true;
    QScrollBar *m_bars[2]{}; // across and down
    QPoint m_origin;         // the position of this widget in its window
    QVariantAnimation m_glide;

    Grip m_grip;
    QRectF m_free; // where the fingers have moved the page, before the limits are applied
    QPointF m_start;
    QPointF m_speed; // in pixels per millisecond
    bool m_isTap = false;
    bool m_isSecondTap = false;
    QElapsedTimer m_sinceStart, m_sinceMove, m_sinceTap;
    QPointF m_lastTap;
};

} // namespace palvant
