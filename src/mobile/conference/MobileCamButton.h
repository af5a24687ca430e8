#pragma once

#include "mobile/conference/DeviceButton.h"

namespace palvant::mobile {

class MobileCamButton final : public DeviceButton {
    Q_OBJECT

public:
    explicit MobileCamButton(QWidget *parent = nullptr) : DeviceButton(Own::Camera, parent) {}
};

} // namespace palvant::mobile
