#pragma once

#include <QSet>
#include <QThread>
#include <QtEndian>

#include <array>
#include <chrono>
#include <cmath>
#include <deque>
#include <fstream>
#include <memory>

#include <arpa/inet.h>
#include <fcntl.h>
#include <linux/if_tun.h>
#include <net/if.h>
#include <sched.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace palvant::benchmark {

// A line to the servers on this computer that is as slow as a bad network, in both directions. The system
// sends its packets through a network device, and gets them back later as if they came from another computer.
class SlowLine {
public:
    struct Kind {
        double rate = 0;    // bytes in a millisecond
        double delay = 0;   // milliseconds from one end to the other
        double stall = 0;   // how long the line stops each time
        double every = 0;   // it stops once in so many milliseconds; 0: never
        double full = 1000; // a packet that would wait for more milliseconds is lost
    };

    // Over the line, the servers at 127.0.0.1 have this address.
    static constexpr const char *kServers = "127.0.0.2";

    // Gives the program a network of its own. Call this before anything else.
    static void prepare(const char *program) {
        // Only root may do that. For all others, the program starts again as root of that network alone.
        if (unshare(CLONE_NEWNET) != 0) {
            execlp("unshare", "unshare", "--map-root-user", "--net", program, nullptr);
            qFatal("no network");
        }
        std::ofstream("/proc/sys/net/ipv4/conf/all/route_localnet") << 1;
        std::ofstream("/proc/sys/net/ipv6/conf/all/disable_ipv6") << 1; // or else "localhost" means that
        setUp("lo", "255.255.255.255");
    }

    explicit SlowLine(const Kind &kind) : m_kind(kind) {
        ifreq request{.ifr_ifrn = {"line"}, .ifr_ifru = {.ifru_flags = IFF_TUN | IFF_NO_PI}};
        if (ioctl(m_device, TUNSETIFF, &request) != 0)
            qFatal("no line");
        setUp("line", "255.0.0.0");
        m_thread.reset(QThread::create([this] { work(); }));
        m_thread->start(QThread::TimeCriticalPriority);
    }
    ~SlowLine() {
        m_thread->requestInterruption();
        m_thread->wait();
        close(m_device);
    }
    Q_DISABLE_COPY_MOVE(SlowLine)

private:
    struct Packet {
        double due;
        QByteArray bytes;
    };
    struct Direction {
        double next = 0; // when it has carried all packets
        std::deque<Packet> packets = {};
    };

    // Both devices have the address 127.0.0.1. The line leads to all others that begin with 127.
    static void setUp(const char *device, const char *mask) {
        const int control = socket(AF_INET, SOCK_DGRAM, 0);
        ifreq request{};
        qstrncpy(request.ifr_name, device, IFNAMSIZ);
        const auto set = [&](unsigned long what, const char *value) {
            const sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {inet_addr(value)}};
            memcpy(&request.ifr_addr, &address, sizeof address);
            return ioctl(control, what, &request) == 0;
        };
        request.ifr_flags = IFF_UP;
        const bool isSet = ioctl(control, SIOCSIFFLAGS, &request) == 0 && set(SIOCSIFADDR, "127.0.0.1") &&
                           set(SIOCSIFNETMASK, mask);
        close(control);
        if (!isSet)
            qFatal("no network device");
    }

    void work() {
        const auto start = std::chrono::steady_clock::now();
        while (!QThread::currentThread()->isInterruptionRequested()) {
            const std::chrono::duration<double, std::milli> now = std::chrono::steady_clock::now() - start;
            if (m_kind.every == 0 || std::fmod(now.count(), m_kind.every) >= m_kind.stall) {
                take(now.count());
                deliver(m_toServers, now.count());
                deliver(m_toClients, now.count());
            }
            QThread::usleep(500);
        }
    }

    void take(double now) {
        std::array<char, 2048> bytes;
        for (ssize_t size; (size = read(m_device, bytes.data(), bytes.size())) > 0;) {
            constexpr int kSource = 12, kTarget = 16, kPort = 22, kFlags = 33;
            if (bytes[0] != 0x45 || size <= kFlags)
                continue; // it isn't TCP
            const auto port = qFromBigEndian<quint16>(&bytes[kPort]);
            if ((bytes[kFlags] & 0x12) == 0x02) // a connection begins
                m_servers.insert(port);
            Direction &direction = m_servers.contains(port) ? m_toServers : m_toClients;
            if (direction.next - now > m_kind.full)
                continue; // it is lost
            direction.next = std::max(direction.next, now - 1) + double(size) / m_kind.rate;
            // With its ends swapped, it comes back as if from another computer.
            std::swap_ranges(&bytes[kSource], &bytes[kTarget], &bytes[kTarget]);
            direction.packets.push_back({direction.next + m_kind.delay, QByteArray(bytes.data(), size)});
        }
    }

    void deliver(Direction &direction, double now) const {
        for (; !direction.packets.empty() && direction.packets.front().due <= now;
             direction.packets.pop_front()) {
            const QByteArray &packet = direction.packets.front().bytes;
            if (write(m_device, packet.data(), packet.size()) < 0)
                qWarning("a packet is lost");
        }
    }

    const Kind m_kind;
    const int m_device = open("/dev/net/tun", O_RDWR | O_NONBLOCK);
    QSet<quint16> m_servers; // their ports
    Direction m_toServers, m_toClients;
    std::unique_ptr<QThread> m_thread;
};

} // namespace palvant::benchmark
