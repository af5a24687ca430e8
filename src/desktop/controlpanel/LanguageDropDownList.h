#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

class QMenu;

namespace palvant::desktop {

// Lets the participant choose the program's language.
class LanguageDropDownList final : public ToggleButtonWithIcon {
    Q_OBJECT

public:
    LanguageDropDownList();

private:
    void getLocales();

    QMenu *const languageMenu;
};

} // namespace palvant::desktop
