#pragma once

#include "mobile/ChooserPopUp.h"

namespace palvant::mobile {

// Lets the participant choose the program's language, and stores the choice.
class LanguagesPopUp final : public ChooserPopUp {
    Q_OBJECT

public:
    LanguagesPopUp();
};

} // namespace palvant::mobile
