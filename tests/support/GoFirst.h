#pragma once

#include <fstream>

#include <sys/resource.h>
#include <unistd.h>

namespace palvant::test {

// Pictures and sound have to go on evenly. So where the system allows it, this program goes before others
// from now on, and so do the programs that it starts.
inline void goFirst() {
    setpriority(PRIO_PROCESS, 0, -20);
    // Linux also divides the time between sessions.
    setsid();
    std::ofstream("/proc/self/autogroup") << -20;
}

} // namespace palvant::test
