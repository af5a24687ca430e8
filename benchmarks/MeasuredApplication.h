#pragma once

#include "Measure.h"

#include <QApplication>
#include <QScopedValueRollback>

namespace palvant::benchmark {

// Measures how much processor time the longest event takes.
class MeasuredApplication final : public QApplication {
public:
    using QApplication::QApplication;

    // In milliseconds, since the last call.
    double takeLongest() { return std::exchange(m_longest, 0); }

    bool notify(QObject *receiver, QEvent *event) override {
        if (m_isBusy)
            return QApplication::notify(receiver, event);
        const QScopedValueRollback isBusy(m_isBusy, true);
        const double start = busy();
        const bool result = QApplication::notify(receiver, event);
        m_longest = std::max(m_longest, busy() - start);
        return result;
    }

private:
    bool m_isBusy = false;
    double m_longest = 0;
};

} // namespace palvant::benchmark
