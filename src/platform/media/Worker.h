#pragma once

#include "platform/media/Av.h"

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace palvant::media {

// Calls a function in a thread of its own: after each wake(), and at the time that the function itself asks
// for. The thread starts with the first wake().
class Worker {
public:
    // Returns when it has to be called again. No value: only after the next wake().
    using Work = std::function<std::optional<double>()>;

    explicit Worker(Work work) : m_work(std::move(work)) {}
    ~Worker() { end(); }

    // Any thread may call this.
    void wake() {
        const std::lock_guard lock(m_mutex);
        if (m_ends)
            return;
        if (!m_thread.joinable())
            m_thread = std::thread(&Worker::run, this);
        m_isWoken = true;
        m_wake.notify_one();
    }

    // Ends the thread for good. When this returns, the function doesn't run any more.
    void end() {
        {
            const std::lock_guard lock(m_mutex);
            m_ends = true;
        }
        m_wake.notify_one();
        if (m_thread.joinable())
            m_thread.join();
    }

private:
    void run() {
        std::unique_lock lock(m_mutex);
        while (!m_ends) {
            m_isWoken = false;
            lock.unlock();
            const std::optional<double> next = m_work();
            lock.lock();
            const auto isWanted = [this] { return m_isWoken || m_ends; };
            if (next) {
                const double wait = std::max(*next - steadyTime(), 0.); // that time may be past already
                m_wake.wait_for(lock, std::chrono::duration<double, std::milli>(wait), isWanted);
            } else {
                m_wake.wait(lock, isWanted);
            }
        }
    }

    const Work m_work;
    std::mutex m_mutex;
    std::condition_variable m_wake;
    bool m_isWoken = false;
    bool m_ends = false;
    std::thread m_thread;
};

} // namespace palvant::media
