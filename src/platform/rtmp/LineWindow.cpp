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

#ifdef Q_OS_LINUX

static constexpr double kMoment = 50;   // an urgent message waits for so long at most
static constexpr double kLeast = 1024;  // the smallest window, in bytes
static constexpr double kShortest = 20; // a measurement takes at least so long
static constexpr double kPause = 30;    // if isOpen() wasn't called for so long, the line was idle

bool LineWindow::isOpen(qintptr socket) {
    tcp_info info{};
    socklen_t length = sizeof info;
    int underWay = 0;
    if (getsockopt(int(socket), IPPROTO_TCP, TCP_INFO, &info, &length) != 0 ||
        ioctl(int(socket), SIOCOUTQ, &underWay) != 0)
        return true;
    const std::chrono::duration<double, std::milli> clock =
        std::chrono::steady_clock::now().time_since_epoch();
    const double now = clock.count();
    const double time = now - m_start;
    const bool wasIdle = now > m_asked + kPause;
    m_asked = now;
    if (wasIdle || time > std::max(info.tcpi_rtt / 1000., kShortest)) {
        if (!wasIdle) {
            const double rate = double(info.tcpi_bytes_acked - m_arrived) / time;
            const double way = std::min(info.tcpi_min_rtt, info.tcpi_rtt) / 1000.;
            m_size = std::max((m_size + rate * (way + kMoment)) / 2, kLeast);
        }
        m_start = now;
        m_arrived = info.tcpi_bytes_acked;
    }
    return underWay < m_size;
}

#else

bool LineWindow::isOpen(qintptr) {
    return true;
}

#endif

} // namespace palvant::rtmp
