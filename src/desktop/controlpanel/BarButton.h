#pragma once

#include "lib/texts/Resource.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::desktop {

// A button of the top bar. Its name is a text of the control panel, in the language of the moment.
template<class Button = ToggleButtonWithIcon>
Button *barButton(const QString &picture, const QString &key) {
    auto *button = new Button(picture);
    inEachLanguage(button, [button, key] { button->setTip(text("controlpanel", key)); });
    return button;
}

} // namespace palvant::desktop
