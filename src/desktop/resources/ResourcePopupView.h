#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/share/model/AbstractShareArea.h"

namespace palvant::desktop {

// One of the room's files or links, to fill an area of a share window.
class ResourcePopupView final : public PopupGroupExtended {
    Q_OBJECT

public:
    explicit ResourcePopupView(const share::AreaPointer &selectedArea);
};

} // namespace palvant::desktop
