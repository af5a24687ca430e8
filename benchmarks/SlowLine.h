#pragma once

#include <QByteArray>
#include <QThread>

#include <chrono>
#include <deque>
#include <memory>
#include <vector>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

namespace palvant::benchmark {

// A line to a server on this computer that is as slow as a bad network, in both directions.
class SlowLine {
public:
    struct Kind {
        double rate = 0;  // bytes in a millisecond
        double delay = 0; // milliseconds from one end to the other
        double stall = 0; // how long the line stops each time
        double every = 0; // it stops once in so many milliseconds; 0: never
    };

    SlowLine(quint16 server, const Kind &kind) : m_server(server), m_kind(kind) {
        // Bytes that wait here are already in the network, where the program can't reach them. So only a few
        // may wait.
        const int queue = 1072, segment = 536;
        setsockopt(m_listener, SOL_SOCKET, SO_RCVBUF, &queue, sizeof queue);
        setsockopt(m_listener, IPPROTO_TCP, TCP_WINDOW_CLAMP, &queue, sizeof queue);
        setsockopt(m_listener, IPPROTO_TCP, TCP_MAXSEG, &segment, sizeof segment);
        sockaddr_in address = loopback(0);
        socklen_t size = sizeof address;
        if (bind(m_listener, reinterpret_cast<sockaddr *>(&address), size) != 0 || listen(m_listener, 8) != 0)
            qFatal("no line");
        getsockname(m_listener, reinterpret_cast<sockaddr *>(&address), &size);
        m_port = ntohs(address.sin_port);
        m_thread.reset(QThread::create([this] { work(); }));
        m_thread->start(QThread::TimeCriticalPriority);
    }
    ~SlowLine() {
        m_thread->requestInterruption();
        m_thread->wait();
        close(m_listener);
    }
    Q_DISABLE_COPY_MOVE(SlowLine)

    quint16 port() const { return m_port; }

private:
    struct Packet {
        double due;
        QByteArray bytes;
    };
    struct Direction {
        int from, to;
        double next = 0; // when it takes the next bytes
        std::deque<Packet> packets = {};
    };

    static sockaddr_in loopback(quint16 port) {
        return {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    }

    void work() {
        std::vector<Direction> directions;
        const auto start = std::chrono::steady_clock::now();
        while (!QThread::currentThread()->isInterruptionRequested()) {
            const std::chrono::duration<double, std::milli> now = std::chrono::steady_clock::now() - start;
            if (const int client = accept4(m_listener, nullptr, nullptr, SOCK_NONBLOCK); client >= 0) {
                const int server = socket(AF_INET, SOCK_STREAM, 0);
                const int isQuick = 1;
                const sockaddr_in address = loopback(m_server);
                setsockopt(server, IPPROTO_TCP, TCP_NODELAY, &isQuick, sizeof isQuick);
                setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &isQuick, sizeof isQuick);
                if (connect(server, reinterpret_cast<const sockaddr *>(&address), sizeof address) != 0)
                    qFatal("no server");
                directions.push_back({client, server});
                directions.push_back({server, client});
            }
            if (m_kind.every == 0 || std::fmod(now.count(), m_kind.every) >= m_kind.stall) {
                for (Direction &direction : directions)
                    carry(direction, now.count());
            }
            QThread::usleep(500);
        }
        for (const Direction &direction : directions)
            close(direction.from);
    }

    void carry(Direction &direction, double now) const {
        std::array<char, 512> bytes;
        while (direction.next <= now) {
            const ssize_t count = recv(direction.from, bytes.data(), bytes.size(), MSG_DONTWAIT);
            if (count <= 0)
                break;
            direction.next = std::max(direction.next, now - 1) + double(count) / m_kind.rate;
            direction.packets.push_back({direction.next + m_kind.delay, QByteArray(bytes.data(), count)});
        }
        while (!direction.packets.empty() && direction.packets.front().due <= now) {
            const QByteArray packet = direction.packets.front().bytes;
            send(direction.to, packet.data(), packet.size(), MSG_NOSIGNAL);
            direction.packets.pop_front();
        }
    }

    const quint16 m_server;
    const Kind m_kind;
    const int m_listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    quint16 m_port = 0;
    std::unique_ptr<QThread> m_thread;
};

} // namespace palvant::benchmark
