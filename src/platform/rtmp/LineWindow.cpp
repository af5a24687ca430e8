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
#include <limits>

namespace palvant::rtmp {

static constexpr double kMoment = 50;    // an urgent message waits for so long at most
static constexpr double kWhile = 10'000; // after so long, others who filled the line may have ended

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
    const bool hasArrived = line.arrived >= m_end;
    if (hasArrived && m_wasFull)
        measure(std::min(time, line.answer), line); // a busy program notices the arrival late
    // If answers are late, or less arrives than before, the line has become slower, or others fill it.
    const bool isLate = !hasArrived && time > 2 * (line.least + m_usual);
    const bool isSlower = m_rate < m_best / 2;
    const bool mayBeFree = m_wasFull && m_usual > kMoment && line.now > m_tested + kWhile;
    if (!m_test && (isLate || isSlower || mayBeFree)) {
        m_test = std::numeric_limits<double>::infinity();
        m_best = 0;
        m_wasFull = false;
    }
    const bool isFull = line.underWay >= (m_test ? 1 : m_rate * (line.least + m_usual));
    if (hasArrived || (isFull && !m_wasFull)) {
        m_start = line.now;
        m_underWay = line.underWay;
        m_end = line.arrived + line.underWay;
        m_wasFull = isFull;
    }
    return !isFull && line.isTaken;
}

void LineWindow::measure(double answer, const Line &line) {
    const double late = answer - line.least;
    m_rate = double(m_underWay) / answer;
    m_best = std::max(m_best, m_rate);
    if (m_test && late > kMoment && late < *m_test / 2) {
        m_test = late; // the closed window helps, so it stays closed
    } else if (m_test) {
        m_test.reset();
        m_tested = line.now;
        m_rate = m_best;
        m_usual = std::max(2 * late, kMoment); // others send now more, now less
    }
}

} // namespace palvant::rtmp
