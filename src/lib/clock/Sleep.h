#pragma once

namespace palvant {

// Clock::now() and all timers stand still while the computer sleeps, for example while a laptop is closed. A
// meeting goes on.
class Sleep {
public:
    // For how long the computer has slept since it was started, in milliseconds.
    static double time();
    static inline double pretended = 0; // for tests: added to that time
};

} // namespace palvant
