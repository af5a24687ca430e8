#pragma once

#include "modules/controlpanel/ControlPanelModel.h"
#include "platform/widgets/desktop/ResizableWindow.h"

namespace palvant::desktop {

// A window of the room. It stands as its record in the control panel's list says, and tells the server what
// the participant does with it.
class ResizableWindowExtended : public ResizableWindow {
    Q_OBJECT

public:
    explicit ResizableWindowExtended(const controlpanel::ViewSettingsPointer &settings);

    const controlpanel::ViewSettingsPointer viewSettigns;

    // Stands as the record says.
    void updatePodParams();
    // If the room has hidden this window, shows it on this screen alone. The participant can hide it again.
    void showHere();

protected:
    // Writes where it stands into the record, for the server.
    virtual void updateViewSettigns();
    // Without anything to show it stays out of sight.
    virtual bool hasSomething() const { return true; }
};

} // namespace palvant::desktop
