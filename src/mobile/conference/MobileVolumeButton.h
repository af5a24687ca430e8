#pragma once

#include "platform/widgets/Button.h"

namespace palvant::mobile {

// Opens the pop-up for the volume of the microphone. The button is lit while the pop-up is open.
class MobileVolumeButton final : public SimpleToggleButton {
    Q_OBJECT

public:
    explicit MobileVolumeButton(QWidget *parent = nullptr);

private:
    void nameIt();
    void openPopUp();
};

} // namespace palvant::mobile
