#pragma once

#include "platform/widgets/PopUp.h"

namespace palvant {

// The pop-ups and message boxes of the phone that are on the screen, so that leaving a room can close them.
class MobilePopUpManager {
public:
    static void addPopUp(PopUp *popUp);
    static void removePopUp(PopUp *popUp);
    // Each one that is listed now, once, without committing anything.
    static void closeAllPopUps();

    // Lists a pop-up from now on whenever it is on the screen.
    static void follow(PopUp *popUp);
};

} // namespace palvant
