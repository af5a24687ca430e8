#pragma once

#include "desktop/wizards/Wizard.h"

namespace palvant::desktop {

// The room in four slides.
class FastStartModule final : public Wizard {
    Q_OBJECT

public:
    FastStartModule();

    static void showFastStartWizard();
};

} // namespace palvant::desktop
