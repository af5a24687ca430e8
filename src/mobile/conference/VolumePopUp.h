#pragma once

#include "lib/popups/ModalSkinnablePopUpContainer.h"

class QSlider;

namespace palvant::mobile {

// Asks for the volume of the microphone, from 0 to 100. Closes with it, or without a choice.
class VolumePopUp final : public ModalSkinnablePopUpContainer {
    Q_OBJECT

public:
    explicit VolumePopUp(int volume);

private:
    QSlider *const slider;
};

} // namespace palvant::mobile
