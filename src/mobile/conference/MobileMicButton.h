#pragma once

#include "mobile/conference/DeviceButton.h"

namespace palvant::mobile {

class MobileMicButton final : public DeviceButton {
    Q_OBJECT

public:
    explicit MobileMicButton(QWidget *parent = nullptr) : DeviceButton(Own::Microphone, parent) {}
};

} // namespace palvant::mobile
