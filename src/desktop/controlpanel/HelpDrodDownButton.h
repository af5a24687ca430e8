#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::desktop {

// Tells of the meeting and of the program.
class HelpDrodDownButton final : public ToggleButtonWithIcon {
    Q_OBJECT

public:
    HelpDrodDownButton();
};

} // namespace palvant::desktop
