#include "platform/rtmp/LineWindow.h"

#include "support/Suite.h"

#include <deque>

namespace palvant::rtmp {

namespace {

// A line to a server: it carries one packet after the other. Times are in milliseconds.
class Network {
public:
    Network(double rate, double delay) : m_rate(rate), m_delay(delay) {}

    LineWindow::Line at(double now) {
        for (; !m_packets.empty() && m_packets.front().answered <= now; m_packets.pop_front()) {
            const Packet &packet = m_packets.front();
            const double answer = packet.answered - packet.sent;
            m_line.answer += (answer - m_line.answer) / 8; // the system smooths it like this
            m_line.arrived += packet.size;
            m_line.underWay -= packet.size;
        }
        m_line.now = now;
        return m_line;
    }

    void send(int size) {
        m_free = std::max(m_free, m_line.now) + size / m_rate;
        m_packets.push_back({m_line.now, m_free + m_delay, size});
        m_line.underWay += size;
    }

    // How long a message that is sent now waits for those before it.
    double wait() const { return std::max(m_free - m_line.now, 0.); }

private:
    struct Packet {
        double sent;
        double answered;
        int size;
    };

    const double m_rate; // bytes in a millisecond
    const double m_delay;
    double m_free = 0; // when it has carried all packets
    std::deque<Packet> m_packets;
    LineWindow::Line m_line{.answer = m_delay, .least = m_delay};
};

} // namespace

class LineWindowTest : public QObject {
    Q_OBJECT

private slots:
    void usesTheLineAndKeepsItQuick_data();
    void usesTheLineAndKeepsItQuick();
};

void LineWindowTest::usesTheLineAndKeepsItQuick_data() {
    QTest::addColumn<double>("rate");
    QTest::addColumn<double>("delay");
    QTest::addColumn<int>("busy"); // how long the program does other things in each 200 ms
    QTest::newRow("200 kbit/s") << 25. << 300. << 0;
    QTest::newRow("2 Mbit/s, far away") << 250. << 200. << 0;
    QTest::newRow("2 Mbit/s, far away, and a busy program") << 250. << 200. << 50;
}

// Pictures wait all the time.
void LineWindowTest::usesTheLineAndKeepsItQuick() {
    QFETCH(double, rate);
    QFETCH(double, delay);
    QFETCH(int, busy);
    Network network(rate, delay);
    LineWindow window;
    double longest = 0;
    const auto sendUntil = [&](int end) {
        for (int now = end - 10'000; now < end; now += 5) {
            while (now % 200 >= busy && window.isOpen(network.at(now)))
                network.send(1024);
            longest = std::max(longest, network.wait());
        }
        return network.at(end).arrived;
    };
    const quint64 first = sendUntil(10'000); // it learns how much the line carries
    longest = 0;
    const double used = double(sendUntil(20'000) - first) / 10'000 / rate;
    QVERIFY2(used > 0.8, qPrintable(QString::number(used)));
    QVERIFY2(longest < 120, qPrintable(QString::number(longest)));
}

} // namespace palvant::rtmp

using palvant::rtmp::LineWindowTest;
PALVANT_SUITE(LineWindowTest)

#include "LineWindowTest.moc"
