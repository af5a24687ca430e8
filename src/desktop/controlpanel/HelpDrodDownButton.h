#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::desktop {

// A menu that opens the windows about the meeting and about the program.
class HelpDrodDownButton final : public ToggleButtonWithIcon {
    Q_OBJECT

public:
    HelpDrodDownButton();
};

} // namespace palvant::desktop
