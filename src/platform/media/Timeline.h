#pragma once

#include <mutex>
#include <optional>

namespace palvant::media {

// Tells which moment of a stream is heard at which time. So its pictures can be shown together with its
// sound. All in milliseconds.
class Timeline {
public:
    void set(double moment, double time) {
        const std::lock_guard lock(m_mutex);
        m_offset = time - moment;
        m_set = time;
    }
    void clear() {
        const std::lock_guard lock(m_mutex);
        m_offset = {};
    }

    // When that moment is heard. No value if there has been no sound for a while.
    std::optional<double> time(double moment, double now) const {
        constexpr double kMemory = 2000;
        const std::lock_guard lock(m_mutex);
        if (!m_offset || now > m_set + kMemory)
            return {};
        return moment + *m_offset;
    }
    // The moment that is heard at that time.
    std::optional<double> moment(double time) const {
        const std::lock_guard lock(m_mutex);
        return m_offset ? std::optional(time - *m_offset) : std::nullopt;
    }

private:
    mutable std::mutex m_mutex;
    std::optional<double> m_offset;
    double m_set = 0;
};

} // namespace palvant::media
