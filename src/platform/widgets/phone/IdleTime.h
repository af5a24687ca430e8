#pragma once

#include <QBasicTimer>
#include <QObject>

namespace palvant {

// Counts how long nobody has touched the screen, pressed the mouse or a key. It emits idle() every 100 ms,
// with the number of such ticks since the last touch, press or key. Whoever goes from control to control with
// the Tab key is never idle: a blind participant listens for a while, and then presses the control that has
// the focus.
class IdleTime : public QObject {
    Q_OBJECT

public:
    explicit IdleTime(QObject *parent = nullptr);

    int ticks() const { return m_ticks; }
    bool isPressed() const { return m_isPressed; }
    // One tick of the timer. Public for tests.
    void tick();

signals:
    void idle(int ticks);
    // A finger or a mouse button went down or up. This comes before the view under it hears of the press.
    void pressedChanged(bool isPressed);

protected:
    void timerEvent(QTimerEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    QBasicTimer m_timer;
    int m_ticks = 0;
    bool m_isTouched = false;
    bool m_isPressed = false;
    bool m_isTabbing = false;
};

} // namespace palvant
