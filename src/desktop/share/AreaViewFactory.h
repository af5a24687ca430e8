#pragma once

#include "modules/share/model/AbstractShareArea.h"

class QWidget;

namespace palvant::desktop {

// A new view of the area, by its kind; of one that nothing is known of, the choice of what to show there.
QWidget *getView(const share::AreaPointer &area);

} // namespace palvant::desktop
