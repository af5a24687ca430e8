#pragma once

#include "lib/clock/Clock.h"

#include <QWidget>

namespace palvant::mobile {

// Covers the start of the program: until that is done, and long enough to be seen.
class SplashScreen final : public QWidget {
    Q_OBJECT

public:
    explicit SplashScreen(QWidget *parent = nullptr);

    // What lies beneath may be seen now.
    void setReady();

private:
    void end();

    Timer m_shortest;
    bool m_isSeen = false;
    bool m_isReady = false;
};

} // namespace palvant::mobile
