#pragma once

#include "desktop/wizards/Wizard.h"

namespace palvant::desktop {

// Explains the room to a newcomer in four slides.
class FastStartModule final : public Wizard {
    Q_OBJECT

public:
    FastStartModule();

    static void showFastStartWizard();
};

} // namespace palvant::desktop
