#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/share/model/AbstractShareArea.h"

namespace palvant::desktop {

// A dialog in which the participant chooses a file or link of the room, to show it in an area of a share
// window.
class ResourcePopupView final : public PopupGroupExtended {
    Q_OBJECT

public:
    explicit ResourcePopupView(const share::AreaPointer &selectedArea);
};

} // namespace palvant::desktop
