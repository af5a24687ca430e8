#pragma once

#include "desktop/ResizableWindowExtended.h"

namespace palvant::desktop {

// Makes the window for a record of the control panel's list. Returns a null pointer if no module has a window
// of this name.
ResizableWindowExtended *getViewByName(const controlpanel::ViewSettingsPointer &settings);

} // namespace palvant::desktop
