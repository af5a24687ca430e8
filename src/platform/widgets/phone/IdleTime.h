#pragma once

#include <QBasicTimer>
#include <QObject>

namespace palvant {

// Tells every 100 ms how many of them have passed since the last touch, press or key.
class IdleTime : public QObject {
    Q_OBJECT

public:
    explicit IdleTime(QObject *parent = nullptr);

    int ticks() const { return m_ticks; }
    bool isPressed() const { return m_isPressed; }
    // What the timer does, for tests.
    void tick();

signals:
    void idle(int ticks);
    // Someone holds a finger or a button of the mouse down, or lets it go. What that does follows.
    void pressedChanged(bool isPressed);

protected:
    void timerEvent(QTimerEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    QBasicTimer m_timer;
    int m_ticks = 0;
    bool m_isTouched = false;
    bool m_isPressed = false;
};

} // namespace palvant
