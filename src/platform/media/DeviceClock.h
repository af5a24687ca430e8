#pragma once

#include <algorithm>
#include <limits>

namespace palvant::media {

// Tells when a device plays or records its next sample, in milliseconds. By chance, a measured time can be
// too late, but never too early. So the earliest of many measurements counts.
class DeviceClock {
public:
    double time() const { return m_time; }
    void advance(double length) { m_time += length; }

    void measure(double time) {
        constexpr int kMany = 50;
        const double late = time - m_time;
        if (late < 0 || late > 500)
            return restart(time);
        m_least = std::min(m_least, late);
        if (++m_count == kMany)
            restart(m_time + m_least);
    }

private:
    void restart(double time) {
        m_time = time;
        m_least = std::numeric_limits<double>::max();
        m_count = 0;
    }

    double m_time = 0;
    double m_least = 0;
    int m_count = 0;
};

} // namespace palvant::media
