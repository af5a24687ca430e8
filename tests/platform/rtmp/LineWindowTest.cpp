#include "platform/rtmp/LineWindow.h"

#include "support/Suite.h"

#include <deque>

namespace palvant::rtmp {

namespace {

// A line to a server: it carries one packet after the other. Times are in milliseconds.
class Network {
public:
    Network(double rate, double delay) : m_rate(rate), m_delay(delay) {}

    void setRate(double rate) {
        for (Packet &packet : m_packets) {
            const double waits = std::max(packet.answered - m_delay - m_line.now, 0.);
            packet.answered += waits * (m_rate / rate - 1);
        }
        m_free = m_line.now + wait() * m_rate / rate;
        m_rate = rate;
    }

    // From now on, others fill the line: until packets wait for so long.
    void upload(double longestWait) {
        m_longestWait = longestWait;
        m_others.assign(10, m_line.now);
    }
    void endUpload() { m_others.clear(); }

    LineWindow::Line at(double now) {
        for (; !m_others.empty() && m_others.front() <= now; m_others.pop_front())
            sendOthers(m_others.front());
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
        m_packets.push_back({m_line.now, carry(m_line.now, size), size});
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

    double carry(double now, int size) {
        m_free = std::max(m_free, now) + size / m_rate;
        return m_free + m_delay;
    }

    // Each answer lets the next packet go, and now and then one more. A third of the packets is left out when
    // the line is full.
    void sendOthers(double now) {
        if (m_free - now > m_longestWait && m_leftOut == 0)
            m_leftOut = m_others.size() / 3;
        if (m_leftOut > 0) {
            --m_leftOut;
            return;
        }
        m_others.push_back(carry(now, 1500));
        if (++m_answers % 20 == 0)
            m_others.push_back(carry(now, 1500));
    }

    double m_rate; // bytes in a millisecond
    const double m_delay;
    double m_free = 0; // when it has carried all packets
    std::deque<Packet> m_packets;
    LineWindow::Line m_line{.answer = m_delay, .least = m_delay};

    std::deque<double> m_others; // when their packets are answered
    double m_longestWait = 0;
    std::size_t m_leftOut = 0;
    int m_answers = 0;
};

// Pictures wait all the time, and the window lets them go.
class Sender {
public:
    Sender(double rate, double delay, int busy = 0) : network(rate, delay), m_busy(busy) {}

    struct Result {
        double rate;    // so many bytes arrived in a millisecond
        double longest; // an urgent message would have waited for so long
    };
    Result send(int time) {
        const quint64 first = network.at(m_now).arrived;
        double longest = 0;
        for (const int end = m_now + time; m_now < end; m_now += 5) {
            while (m_now % 200 >= m_busy && m_window.isOpen(network.at(m_now)))
                network.send(1024);
            longest = std::max(longest, network.wait());
        }
        return {double(network.at(m_now).arrived - first) / time, longest};
    }

    Network network;

private:
    const int m_busy; // how long the program does other things in each 200 ms
    int m_now = 0;
    LineWindow m_window;
};

} // namespace

class LineWindowTest : public QObject {
    Q_OBJECT

private slots:
    void usesTheLineAndKeepsItQuick_data();
    void usesTheLineAndKeepsItQuick();
    void sendsBesideAnUpload_data();
    void sendsBesideAnUpload();
    void isQuickAgainAfterTheLineHasBecomeSlow();
};

void LineWindowTest::usesTheLineAndKeepsItQuick_data() {
    QTest::addColumn<double>("rate");
    QTest::addColumn<double>("delay");
    QTest::addColumn<int>("busy");
    QTest::newRow("200 kbit/s") << 25. << 300. << 0;
    QTest::newRow("2 Mbit/s, far away") << 250. << 200. << 0;
    QTest::newRow("2 Mbit/s, far away, and a busy program") << 250. << 200. << 50;
}

void LineWindowTest::usesTheLineAndKeepsItQuick() {
    QFETCH(double, rate);
    QFETCH(double, delay);
    QFETCH(int, busy);
    Sender sender(rate, delay, busy);
    sender.send(10'000); // it learns how much the line carries
    const auto [used, longest] = sender.send(10'000);
    QVERIFY2(used > 0.8 * rate, qPrintable(QString::number(used)));
    QVERIFY2(longest < 120, qPrintable(QString::number(longest)));
}

void LineWindowTest::sendsBesideAnUpload_data() {
    QTest::addColumn<double>("rate");
    QTest::addColumn<double>("delay");
    QTest::addColumn<double>("full"); // packets wait for so long when the upload fills the line
    QTest::newRow("1 Mbit/s") << 125. << 100. << 800.;
    QTest::newRow("5 Mbit/s") << 625. << 40. << 500.;
    QTest::newRow("5 Mbit/s, and the upload waits little") << 625. << 40. << 100.;
}

void LineWindowTest::sendsBesideAnUpload() {
    QFETCH(double, rate);
    QFETCH(double, delay);
    QFETCH(double, full);
    Sender sender(rate, delay);
    sender.send(5'000);
    sender.network.upload(full);
    sender.send(10'000);
    const auto [used, longest] = sender.send(30'000);
    QVERIFY2(used > rate / 4, qPrintable(QString::number(used)));
    QVERIFY2(longest < 2 * full, qPrintable(QString::number(longest)));
    sender.network.endUpload();
    sender.send(12'000); // it may take a while to notice that
    const double longestAlone = sender.send(5'000).longest;
    QVERIFY2(longestAlone < 120, qPrintable(QString::number(longestAlone)));
}

void LineWindowTest::isQuickAgainAfterTheLineHasBecomeSlow() {
    Sender sender(1250, 50);
    sender.send(5'000);
    sender.network.setRate(25);
    const LineWindow::Line line = sender.network.at(5'000);
    sender.send(int(line.underWay / 25) + 500); // what is under way can't be overtaken
    const auto [used, longest] = sender.send(10'000);
    QVERIFY2(used > 20, qPrintable(QString::number(used)));
    QVERIFY2(longest < 200, qPrintable(QString::number(longest)));
}

} // namespace palvant::rtmp

using palvant::rtmp::LineWindowTest;
PALVANT_SUITE(LineWindowTest)

#include "LineWindowTest.moc"
