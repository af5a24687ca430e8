#pragma once

#include "mobile/ChooserPopUp.h"

namespace palvant::mobile {

// Lets the participant choose the camera for their broadcast, and stores the choice.
class CamerasPopUp final : public ChooserPopUp {
    Q_OBJECT

public:
    explicit CamerasPopUp(const QString &selectedCamera);

    // The label for "front", "back" or the name of any other camera.
    static QString labelOf(const QString &camera);
};

} // namespace palvant::mobile
