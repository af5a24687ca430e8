#pragma once

#include "desktop/ResizableWindowExtended.h"

namespace palvant {
class SystemEvent;
class ToggleButtonWithIcon;
} // namespace palvant

namespace palvant::conference {
class ConferenceModel;
}

namespace palvant::desktop {

// The window with the participants who broadcast, and with the settings of this participant's own devices.
class ConferenceView final : public ResizableWindowExtended {
    Q_OBJECT

public:
    explicit ConferenceView(const controlpanel::ViewSettingsPointer &settings);

private:
    void setTexts();
    QMenu *createHeaderMenu();
    QWidget *createControlPanel();
    void showPresence();
    void limitReached(const SystemEvent &);

    conference::ConferenceModel &m_model;
    ButtonWithIcon *const confSettingsButton;
    ButtonWithIcon *const addStreamEmptyButton;
    ToggleButtonWithIcon *const presence;
    ButtonWithIcon *const camSettings;
    ButtonWithIcon *const micSettings;
    ButtonWithIcon *const wizards;
};

} // namespace palvant::desktop
