#pragma once

#include "modules/share/model/AbstractShareArea.h"

class QWidget;

namespace palvant::desktop {

// Makes the view for this type of area. If the area has no content yet, or its type is unknown, the view lets
// the participant choose a content.
QWidget *getView(const share::AreaPointer &area);

} // namespace palvant::desktop
