#pragma once

#include "mobile/ChooserPopUp.h"

namespace palvant::mobile {

// Switches the program to another language, and remembers it.
class LanguagesPopUp final : public ChooserPopUp {
    Q_OBJECT

public:
    LanguagesPopUp();
};

} // namespace palvant::mobile
