#pragma once

#include "lib/clock/Clock.h"

#include <QPointer>
#include <QWidget>

namespace palvant::mobile {

// Covers the window while the program starts, but at least as long as it takes to see the logo.
class SplashScreen final : public QWidget {
    Q_OBJECT

public:
    // The keyboard can't reach the covered widget until the splash screen has gone.
    explicit SplashScreen(QWidget *covered = nullptr);

    // The covered widget is ready to be shown.
    void setReady();

private:
    void end();

    QWidget *const m_covered;
    QPointer<QWidget> m_focus; // the widget that gets the keyboard afterwards
    Timer m_shortest;
    bool m_isSeen = false;
    bool m_isReady = false;
};

} // namespace palvant::mobile
