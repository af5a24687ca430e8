#pragma once

#include "desktop/wizards/Wizard.h"

namespace palvant::desktop {

class ChoiceStep;

// The wizard that prepares a room: the layout of the windows, and the moderation of the conference and the
// chat.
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
