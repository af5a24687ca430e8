#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// The program's name, version and web site.
class AboutSystemView final : public PopupGroupExtended {
    Q_OBJECT

public:
    AboutSystemView();
};

} // namespace palvant::desktop
