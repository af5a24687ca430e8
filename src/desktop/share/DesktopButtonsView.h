#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::share {
class ShareModel;
}

namespace palvant::desktop {

// Shares the participant's own desktop, and ends that. A box tells that it is being started, and how to
// cancel.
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
};

} // namespace palvant::desktop
