#pragma once

#include "lib/popups/MobilePopUpManager.h"
#include "platform/widgets/Shade.h"

namespace palvant {

using MobileModalTransparensy = Shade;

// The base of the phone's pop-ups: on a shade when it is modal, and closed when the participant leaves.
class ModalSkinnablePopUpContainer : public PopUp {
    Q_OBJECT

public:
    ModalSkinnablePopUpContainer() { MobilePopUpManager::follow(this); }
};

} // namespace palvant
