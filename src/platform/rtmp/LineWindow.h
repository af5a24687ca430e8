#pragma once

#include <QtGlobal>

namespace palvant::rtmp {

// Limits how much may be under way on a socket: as much as the line carries while a packet goes there and an
// answer comes back, and in a moment more. The system itself would send far more. That would wait somewhere
// in the network, where no urgent message can overtake it.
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
    void measure(double rate, double answer, double late);

    double m_size = 4096; // in bytes
    bool m_isOpen = true;

    // The measurement that is going on. Times are in milliseconds.
    double m_asked = 0;
    double m_start = 0;
    quint64 m_arrived = 0;  // bytes that had reached the other end when the measurement began
    bool m_wasFull = false; // whether something had to wait since then

    // Answers take so much longer because of what other programs send over the same line.
    double m_others = 0;
};

} // namespace palvant::rtmp
