#pragma once

#include <QPointer>
#include <QSlider>

namespace palvant {

// "1:08" and "1:02:05". Minutes that don't become hours: "62:05".
QString clockTime(double seconds, bool hasHours = true);

// Where a video is. It goes on by itself, and says so when somebody puts it elsewhere.
class ScrubBar final : public QSlider {
    Q_OBJECT

public:
    explicit ScrubBar(QWidget *parent = nullptr);

    double time() const { return value() / 1000.; }
    void setTime(double seconds); // not while it is dragged
    double length() const { return maximum() / 1000.; }
    void setLength(double seconds); // 0 while it is not known: then nobody can seek
    void setLoaded(double ratio);   // how much of the video is there, from 0 to 1
    void setAllowed(bool allowed);  // whether the participant may seek
    // The time under the mouse is shown in this form also while nobody drags.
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
    int m_before = 0;        // it was held
    QPointer<QWidget> m_tip; // the time under the finger
};

} // namespace palvant
