#pragma once

#include "lib/log/LogTargets.h"
#include "mobile/MobileManager.h"
#include "shell/LogCopy.h"
#include "shell/Shell.h"

namespace palvant::mobile {

class SplashScreen;

// The phone client.
class Main final : public shell::Shell {
    Q_OBJECT

public:
    Main();

    QWidget &window() override { return m_window; }

private:
    void showFirstView() override;
    void open(const QString &address) override;
    void askToClose() override { m_mobileManager.exit(); }
    void activate(bool active);

    // The latest lines of the log.
    QStringList m_logAC;
    ArrayCollectionLogTarget m_logTarget{m_logAC};

    QWidget m_window;
    Navigator *const m_navigator;
    QPointer<SplashScreen> m_splashScreen;
    MobileManager m_mobileManager;
    shell::LogCopy m_logCopy{&m_window, m_logAC};
};

} // namespace palvant::mobile
