#pragma once

#include "mobile/ChooserPopUp.h"

namespace palvant::mobile {

// Lets the participant choose the camera to broadcast with, and remembers it.
class CamerasPopUp final : public ChooserPopUp {
    Q_OBJECT

public:
    explicit CamerasPopUp(const QString &selectedCamera);

    // What the participant reads for "front", "back", or the name of a camera that is at neither side.
    static QString labelOf(const QString &camera);
};

} // namespace palvant::mobile
