#pragma once

#include "lib/log/LogTargets.h"
#include "mobile/LogCopy.h"
#include "mobile/MobileManager.h"

namespace palvant::mobile {

class SplashScreen;

// The phone's program: its window, from the splash screen on, and all that the system tells it.
class Main final : public QObject {
    Q_OBJECT

public:
    Main();

    // The system has started the program, or called it to the front, with a link or without one.
    void invoke(const QStringList &arguments);

    QWidget &window() { return m_window; }

private:
    void localeChanged();
    void showFirstView();
    void activate(bool active);

    // The latest lines of the log.
    QStringList m_logAC;
    ArrayCollectionLogTarget m_logTarget{m_logAC};

    QWidget m_window;
    Navigator *const m_navigator;
    QPointer<SplashScreen> m_splashScreen;
    MobileManager m_mobileManager;
    LogCopy m_logCopy{&m_window, m_logAC};
};

} // namespace palvant::mobile
