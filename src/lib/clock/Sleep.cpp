#include "lib/clock/Sleep.h"

#include <QtGlobal>

#include <ctime>

namespace palvant {

#ifdef Q_OS_LINUX

static double now(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

double Sleep::time() {
    constexpr double kShortest = 100; // less is the time between the two looks at the clock
    static double latest = 0;
    const double withSleep = now(CLOCK_BOOTTIME);
    const double slept = withSleep - now(CLOCK_MONOTONIC);
    if (slept > latest + kShortest)
        latest = slept;
    return latest + pretended;
}

#else

double Sleep::time() {
    return pretended;
}

#endif

} // namespace palvant
