#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// Which recording is replayed.
class AboutRecordPopup final : public PopupGroupExtended {
    Q_OBJECT

public:
    AboutRecordPopup();
};

} // namespace palvant::desktop
