#include "platform/rtmp/LineWindow.h"

#ifdef Q_OS_LINUX
#include <linux/sockios.h>
#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#endif

#include <algorithm>
#include <chrono>

namespace palvant::rtmp {

static constexpr double kMoment = 50;     // an urgent message waits for so long at most
static constexpr double kLeast = 1024;    // the smallest window, in bytes
static constexpr double kHarmless = 1500; // a window of so many bytes doesn't fill a line
static constexpr double kShortest = 20;   // a measurement takes at least so long
static constexpr double kPause = 30;      // if isOpen() wasn't called for so long, the line was idle

#ifdef Q_OS_LINUX

bool LineWindow::isOpen(qintptr socket) {
    tcp_info info{};
    socklen_t length = sizeof info;
    int underWay = 0;
    if (getsockopt(int(socket), IPPROTO_TCP, TCP_INFO, &info, &length) != 0 ||
        ioctl(int(socket), SIOCOUTQ, &underWay) != 0)
        return true;
    const std::chrono::duration<double, std::milli> now = std::chrono::steady_clock::now().time_since_epoch();
    // More than the other end takes would wait in this computer's own system. That happens where a relay
    // before a slow line takes little and confirms it at once, so that answers are never late.
    const bool isTold = length > offsetof(tcp_info, tcpi_snd_wnd); // older systems don't tell what it takes
    const bool isTaken = !isTold || underWay == 0 || underWay < int(info.tcpi_snd_wnd);
    return isOpen({now.count(), info.tcpi_rtt / 1000., info.tcpi_min_rtt / 1000., info.tcpi_bytes_acked,
                   underWay, isTaken});
}

#else

bool LineWindow::isOpen(qintptr) {
    return true;
}

#endif

bool LineWindow::isOpen(const Line &line) {
    const double time = line.now - m_start;
    // While the window was closed, something waited. So the line was in use, however busy the program was.
    const bool wasIdle = m_isOpen && line.now > m_asked + kPause;
    m_asked = line.now;
    const double late = std::max(line.answer - line.least, 0.);
    m_others = std::min(m_others, late);
    if (wasIdle || time > std::max(line.answer, kShortest)) {
        if (!wasIdle && m_wasFull && line.arrived != m_arrived) // otherwise the line has stopped
            measure(double(line.arrived - m_arrived) / time, line.answer, late);
        m_wasFull = false;
        m_start = line.now;
        m_arrived = line.arrived;
    }
    m_wasFull = m_wasFull || line.underWay >= m_size;
    m_isOpen = line.underWay < m_size && line.isTaken;
    return m_isOpen;
}

// The rate is in bytes in a millisecond. An answer takes `answer` milliseconds: `late` more than on a free
// line.
void LineWindow::measure(double rate, double answer, double late) {
    if (late < m_others + kMoment / 2)
        m_size *= 1.5; // nothing waits in the network, so the line can carry more
    else
        m_size = std::max((m_size + rate * (answer - late + m_others + kMoment)) / 2, kLeast);
    // If answers are late although so little is under way, others fill the line. With an even smaller window
    // they would take all of it.
    if (m_size < kHarmless)
        m_others = late;
}

} // namespace palvant::rtmp
