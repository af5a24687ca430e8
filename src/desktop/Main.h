#pragma once

#include "desktop/AppContainer.h"
#include "lib/log/LogTargets.h"
#include "shell/Shell.h"

namespace palvant::desktop {

// The desktop client.
class Main final : public shell::Shell {
    Q_OBJECT

public:
    Main();

    QWidget &window() override { return m_container; }

private:
    void showFirstView() override;
    void open(const QString &link) override;
    void askToClose() override;

    LogPanelTarget m_log;
    AppContainer m_container{m_log};
    QString m_link;
    bool m_hasTexts = false;
};

} // namespace palvant::desktop
