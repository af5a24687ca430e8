#pragma once

#include <QPointer>
#include <QSlider>

namespace palvant {

// A time as in "1:08" and "1:02:05", or without hours as in "62:05".
QString clockTime(double seconds, bool hasHours = true);

// Shows the position of a video. setTime() moves it; when the participant moves it, it emits sought().
class ScrubBar final : public QSlider {
    Q_OBJECT

public:
    explicit ScrubBar(QWidget *parent = nullptr);

    double time() const { return value() / 1000.; }
    void setTime(double seconds); // does nothing while the participant drags the handle
    double length() const { return maximum() / 1000.; }
    void setLength(double seconds); // 0: the length isn't known yet, and nobody can seek
    void setLoaded(double ratio);   // how much of the video was loaded, from 0 to 1
    void setAllowed(bool allowed);  // whether the participant may seek
    // From now on the bar shows the time under the mouse, in this form, also while nobody drags.
    void showTimes(QString (*timeText)(double seconds));

signals:
    void sought(double seconds);

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    void applyAllowed();
    void showTip();
    void showTipAt(int x, int time);

    QString (*m_timeText)(double seconds);
    double m_loaded = 0;
    bool m_isAllowed = true;
    bool m_isHeld = false;
    int m_before = 0;        // the position before the participant took the handle
    QPointer<QWidget> m_tip; // the time under the finger
};

} // namespace palvant
