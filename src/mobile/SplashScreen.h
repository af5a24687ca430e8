#pragma once

#include "lib/clock/Clock.h"

#include <QPointer>
#include <QWidget>

namespace palvant::mobile {

// Covers the start of the program: until that is done, and long enough to be seen.
class SplashScreen final : public QWidget {
    Q_OBJECT

public:
    // Until it has gone, nobody finds what it covers.
    explicit SplashScreen(QWidget *covered = nullptr);

    // What lies beneath may be seen now.
    void setReady();

private:
    void end();

    QWidget *const m_covered;
    QPointer<QWidget> m_focus; // who is to have it afterwards
    Timer m_shortest;
    bool m_isSeen = false;
    bool m_isReady = false;
};

} // namespace palvant::mobile
