#pragma once

#include <QBasicTimer>
#include <QObject>

namespace palvant {

// Steady time in milliseconds, which no change of the time of day touches.
class Clock {
public:
    static double now();
};

// Ticks again and again. No exception gets out of its handlers.
class Timer : public QObject {
    Q_OBJECT

public:
    explicit Timer(double period, QObject *parent = nullptr) : QObject(parent), m_period(period) {}
    ~Timer() override;

    // A running one waits a whole period anew.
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

// For tests: while it exists, time stands still but for its steps, and so do all timers.
class SteppedClock {
public:
    SteppedClock();
    ~SteppedClock();
    Q_DISABLE_COPY_MOVE(SteppedClock)

    // Runs what becomes due on the way, each at its time.
    void step(double milliseconds);
};

} // namespace palvant
