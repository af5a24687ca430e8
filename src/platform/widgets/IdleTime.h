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
    // What the timer does, for tests.
    void tick();

signals:
    void idle(int ticks);

protected:
    void timerEvent(QTimerEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    QBasicTimer m_timer;
    int m_ticks = 0;
};

} // namespace palvant
