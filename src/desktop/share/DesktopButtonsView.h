#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant {
class AlertEX;
}

namespace palvant::share {
class ShareModel;
}

namespace palvant::desktop {

// The button that starts and stops the sharing of the participant's own desktop. It is in the top bar, where
// nobody can close or hide it. While the sharing is being started, a message box offers to cancel it.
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
