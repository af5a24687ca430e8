#pragma once

#include "platform/media/Av.h"

#include <deque>

namespace palvant::media {

// Adds up amounts, such as bytes, and tells how much there was in the last second.
class Meter {
public:
    void add(double amount) {
        m_parts.emplace_back(steadyTime(), amount);
        m_sum += amount;
        forget();
    }
    double perSecond() {
        forget();
        return m_sum;
    }
    void clear() { *this = {}; }

private:
    void forget() {
        while (!m_parts.empty() && m_parts.front().first < steadyTime() - 1000) {
            m_sum -= m_parts.front().second;
            m_parts.pop_front();
        }
    }

    std::deque<std::pair<double, double>> m_parts; // when, and how much
    double m_sum = 0;
};

} // namespace palvant::media
