#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>
#include <limits>
#include <vector>

#include <malloc.h>
#include <time.h>

namespace palvant::benchmark {

struct Way {
    const char *name;
    std::function<void()> run;
};

// Returns the shortest time that one run of each way takes, in microseconds. The ways take turns for about a
// second, so that other programs slow all of them alike.
inline std::vector<double> measure(const std::vector<Way> &ways) {
    using Clock = std::chrono::steady_clock;
    std::vector<double> best(ways.size(), std::numeric_limits<double>::max());
    const auto end = Clock::now() + std::chrono::seconds(1);
    for (int turn = 0; turn < 10 || Clock::now() < end; ++turn) {
        for (std::size_t i = 0; i < ways.size(); ++i) {
            const auto start = Clock::now();
            ways[i].run();
            const std::chrono::duration<double, std::micro> taken = Clock::now() - start;
            best[i] = std::min(best[i], taken.count());
        }
    }
    return best;
}

// The processor time that this thread has taken so far, in milliseconds. It doesn't count the time of other
// programs.
inline double busy() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

// The bytes that the program holds on the heap.
inline double held() {
    const struct mallinfo2 info = mallinfo2();
    return double(info.uordblks + info.hblkhd);
}

// Prints what was measured, and how the first way compares with each other one.
inline void compare(const char *what, const std::vector<Way> &ways) {
    const std::vector<double> best = measure(ways);
    std::printf("%-32s", what);
    for (std::size_t i = 0; i < ways.size(); ++i) {
        std::printf("  %s %.1f us", ways[i].name, best[i]);
        if (i > 0)
            std::printf(" (x %.2f)", best[i] / best[0]);
    }
    std::printf("\n");
}

} // namespace palvant::benchmark
