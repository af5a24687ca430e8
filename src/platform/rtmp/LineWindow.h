#pragma once

#include <QtGlobal>

namespace palvant::rtmp {

// Limits how much may be under way on a socket: as much as the line carries while a packet goes there and an
// answer comes back, and in a moment more. The system itself would send far more. That would wait somewhere
// in the network, where no urgent message can overtake it.
class LineWindow {
public:
    bool isOpen(qintptr socket); // call this again and again while something waits to be sent

private:
    void measure(double rate, double answer, double late);

    double m_size = 4096; // in bytes

    // The measurement that is going on. Times are in milliseconds.
    double m_asked = 0;
    double m_start = 0;
    quint64 m_arrived = 0;  // bytes that had reached the other end when the measurement began
    bool m_wasFull = false; // whether something had to wait since then

    // Answers take so much longer because of what other programs send over the same line.
    double m_others = 0;
};

} // namespace palvant::rtmp
