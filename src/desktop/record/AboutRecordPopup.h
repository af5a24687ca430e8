#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// Tells about the recording that is being replayed.
class AboutRecordPopup final : public PopupGroupExtended {
    Q_OBJECT

public:
    AboutRecordPopup();
};

} // namespace palvant::desktop
