#pragma once

#include <csignal>
#include <sys/resource.h>

namespace palvant::test {

// While this object exists, no file can become longer than the given size, as if the disk were full.
class FullDisk {
public:
    explicit FullDisk(rlim_t longest = 0) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit now{longest, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &now);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &m_before); }

private:
    rlimit m_before;
};

} // namespace palvant::test
