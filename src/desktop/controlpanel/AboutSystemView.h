#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// Which program this is, and where to read more about it.
class AboutSystemView final : public PopupGroupExtended {
    Q_OBJECT

public:
    AboutSystemView();
};

} // namespace palvant::desktop
