#pragma once

#include <QtGlobal>

#include <optional>

namespace palvant::rtmp {

// Limits how much may be under way on a socket: as much as the line carries while a packet goes there and an
// answer comes back, and in a moment more. The system itself would send far more. That would wait somewhere
// in the network, where no urgent message can overtake it.
//
// Where others fill the line, an urgent message waits behind their packets anyway, and a small window would
// only leave the line to them. So when answers are late, the window closes for as long as that makes them
// quicker. If they stay late, others are the reason, and the window grows by what they add.
class LineWindow {
public:
    // What the system knows of a line. Times are in milliseconds.
    struct Line {
        double now = 0;
        double answer = 0;   // an answer takes so long at present
        double least = 0;    // it takes so long on a free line
        quint64 arrived = 0; // bytes that have reached the other end so far
        qint64 underWay = 0; // bytes that have not
        bool isTaken = true; // whether the other end takes more
    };

    bool isOpen(qintptr socket); // call this again and again while something waits to be sent
    bool isOpen(const Line &line);

private:
    void measure(double answer, const Line &line);

    // Times are in milliseconds.
    double m_rate = 25;           // bytes that arrive in a millisecond; at first as on a slow line
    double m_best = 0;            // the greatest rate since the last test
    double m_usual = 50;          // an answer may be so late
    std::optional<double> m_test; // how late the last answer was, while the window is closed to test that
    double m_tested = 0;          // when the last test ended

    // All that is under way at one moment is timed until it has arrived.
    double m_start = 0;
    qint64 m_underWay = 0;
    quint64 m_end = 0;      // so many bytes have arrived then
    bool m_wasFull = false; // whether the window was full at that moment
};

} // namespace palvant::rtmp
