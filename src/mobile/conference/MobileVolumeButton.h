#pragma once

#include "platform/widgets/Button.h"

namespace palvant::mobile {

// Opens the microphone's volume, and is lit while that is open.
class MobileVolumeButton final : public SimpleToggleButton {
    Q_OBJECT

public:
    explicit MobileVolumeButton(QWidget *parent = nullptr);

private:
    void nameIt();
    void openPopUp();
};

} // namespace palvant::mobile
