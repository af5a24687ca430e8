#include "lib/popups/MobilePopUpManager.h"

namespace palvant {

static QList<QPointer<PopUp>> popUps;

void MobilePopUpManager::addPopUp(PopUp *popUp) {
    popUps.removeAll(nullptr); // those that went with their window
    popUps << popUp;
}

void MobilePopUpManager::removePopUp(PopUp *popUp) {
    popUps.removeOne(popUp);
}

void MobilePopUpManager::closeAllPopUps() {
    for (const auto &popUp : std::exchange(popUps, {})) {
        if (popUp)
            popUp->close();
    }
}

void MobilePopUpManager::follow(PopUp *popUp) {
    QObject::connect(popUp, &PopUp::opened, popUp, [popUp] { addPopUp(popUp); });
    QObject::connect(popUp, &PopUp::closed, popUp, [popUp] { removePopUp(popUp); });
}

} // namespace palvant
