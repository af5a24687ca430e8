#pragma once

#include "platform/widgets/PopUp.h"

class QSlider;

namespace palvant::mobile {

// Asks for the volume of the microphone. If the participant confirms, closed() brings a number from 0 to 100.
class VolumePopUp final : public PopUp {
    Q_OBJECT

public:
    explicit VolumePopUp(int volume);

private:
    QSlider *const slider;
};

} // namespace palvant::mobile
