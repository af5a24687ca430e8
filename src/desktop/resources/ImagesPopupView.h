#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/resources/ResourceModel.h"

namespace palvant::desktop {

// One of the room's pictures. Whoever opens it hears which one, and closes it.
class ImagesPopupView final : public PopupGroupExtended {
    Q_OBJECT

public:
    ImagesPopupView();

signals:
    void resourceSelected(const palvant::resources::ResourcePointer &resource);
};

} // namespace palvant::desktop
