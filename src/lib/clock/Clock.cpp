#include "lib/clock/Clock.h"

#include "lib/log/Guard.h"

#include <chrono>
#include <cmath>

namespace palvant {

namespace {

std::optional<double> steppedTime;
std::vector<Timer *> running; // in the order of their start

} // namespace

double Clock::now() {
    using Milliseconds = std::chrono::duration<double, std::milli>;
    return steppedTime.value_or(Milliseconds(std::chrono::steady_clock::now().time_since_epoch()).count());
}

Timer::~Timer() {
    stop();
}

void Timer::start() {
    stop();
    running.push_back(this);
    schedule();
}

void Timer::stop() {
    std::erase(running, this);
    m_timer.stop();
}

void Timer::schedule() {
    m_due = Clock::now() + m_period;
    if (steppedTime)
        m_timer.stop();
    else
        m_timer.start(qRound(m_period), this);
}

void Timer::timerEvent(QTimerEvent *) {
    tick();
}

void Timer::tick() {
    guarded(u"Timer", [this] { emit ticked(); });
}

SteppedClock::SteppedClock() {
    steppedTime = std::ceil(Clock::now()); // sums of whole milliseconds are exact
    for (Timer *timer : running)
        timer->schedule();
}

SteppedClock::~SteppedClock() {
    steppedTime.reset();
    for (Timer *timer : running)
        timer->schedule();
}

void SteppedClock::step(double milliseconds) {
    const double end = *steppedTime + milliseconds;
    for (;;) {
        const auto next = std::min_element(running.begin(), running.end(), [](Timer *one, Timer *other) {
            return one->m_due < other->m_due;
        });
        if (next == running.end() || (*next)->m_due > end)
            break;
        Timer *timer = *next;
        steppedTime = timer->m_due;
        timer->m_due += timer->m_period;
        timer->tick();
    }
    steppedTime = end;
}

} // namespace palvant
