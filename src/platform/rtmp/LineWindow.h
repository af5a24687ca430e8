#pragma once

#include <QtGlobal>

namespace palvant::rtmp {

// How much may be under way on a socket before everything that follows has to wait: what the line carries
// while a packet goes there and an answer comes back, and in a moment more. The system itself sends far more,
// which then waits somewhere in the network, where nothing can overtake it.
class LineWindow {
public:
    bool isOpen(qintptr socket); // asked again and again while something waits for it

private:
    double m_size = 4096; // in bytes

    // The measurement that is going on. Times are in milliseconds.
    double m_asked = 0;
    double m_start = 0;
    quint64 m_arrived = 0; // bytes that had reached the other end at its start
};

} // namespace palvant::rtmp
