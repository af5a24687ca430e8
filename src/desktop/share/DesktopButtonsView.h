#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant {
class AlertEX;
}

namespace palvant::share {
class ShareModel;
}

namespace palvant::desktop {

// Shares the participant's own desktop, and ends that. It stands in the top bar, where nobody can close or
// hide it. A box tells that the sharing is being started, and how to cancel.
class DesktopButtonsView final : public ToggleButtonWithIcon {
    Q_OBJECT

public:
    DesktopButtonsView();

private:
    void refresh();
    void press();
    void desktopTranslationShowCheckingWindow();
    void desktopDrostelWrongVersion();

    const share::ShareModel &m_model;
    QPointer<AlertEX> m_waitingMessage;
};

} // namespace palvant::desktop
