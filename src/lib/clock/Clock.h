#pragma once

#include <QBasicTimer>
#include <QObject>

namespace palvant {

// Steady time in milliseconds: it goes on evenly when somebody sets the computer's clock.
class Clock {
public:
    static double now();
};

// Ticks again and again. An exception in a handler is logged, and the timer goes on.
class Timer : public QObject {
    Q_OBJECT

public:
    explicit Timer(double period, QObject *parent = nullptr) : QObject(parent), m_period(period) {}
    ~Timer() override;

    // A timer that runs already starts its period anew.
    void start();
    void stop();

signals:
    void ticked();

protected:
    void timerEvent(QTimerEvent *event) override;

private:
    friend class SteppedClock;
    void schedule();
    void tick();

    double m_period;
    double m_due = 0;
    QBasicTimer m_timer;
};

// For tests: while this object exists, time moves only by step(), for all timers as well.
class SteppedClock {
public:
    SteppedClock();
    ~SteppedClock();
    Q_DISABLE_COPY_MOVE(SteppedClock)

    // Runs each timer that becomes due on the way, at its own time.
    void step(double milliseconds);
};

} // namespace palvant
