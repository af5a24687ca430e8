#pragma once

#include "desktop/ResizableWindowExtended.h"

namespace palvant::desktop {

// A new window for a record of the control panel's list; none when no module has one of that name.
ResizableWindowExtended *getViewByName(const controlpanel::ViewSettingsPointer &settings);

} // namespace palvant::desktop
