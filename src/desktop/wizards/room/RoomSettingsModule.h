#pragma once

#include "desktop/wizards/Wizard.h"

namespace palvant::desktop {

class ChoiceStep;

// Gets a room ready in one pass: its windows, and who may be heard and read.
class RoomSettingsModule final : public Wizard {
    Q_OBJECT

public:
    RoomSettingsModule();

    static void showRoomWizard();

private:
    void finish() override;

    ChoiceStep *const m_layout;
    ChoiceStep *const m_conferenseModeration;
    ChoiceStep *const m_chatModeration;
};

} // namespace palvant::desktop
