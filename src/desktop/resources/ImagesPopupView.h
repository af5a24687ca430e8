#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/resources/ResourceModel.h"

namespace palvant::desktop {

// A dialog in which the participant chooses one of the room's pictures. The code that opens it has to connect
// to resourceSelected(), and to close it.
class ImagesPopupView final : public PopupGroupExtended {
    Q_OBJECT

public:
    ImagesPopupView();

signals:
    void resourceSelected(const palvant::resources::ResourcePointer &resource);
};

} // namespace palvant::desktop
