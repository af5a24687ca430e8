#pragma once

#include "lib/texts/Resource.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::desktop {

// Makes a button for the top bar. The key is that of its tip, in the bundle "controlpanel".
template<class Button = ToggleButtonWithIcon>
Button *barButton(const QString &picture, const QString &key) {
    auto *button = new Button(picture);
    inEachLanguage(button, [button, key] { button->setTip(text("controlpanel", key)); });
    return button;
}

} // namespace palvant::desktop
