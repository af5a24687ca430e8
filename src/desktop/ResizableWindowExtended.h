#pragma once

#include "modules/controlpanel/ControlPanelModel.h"
#include "platform/widgets/desktop/ResizableWindow.h"

namespace palvant::desktop {

// A window of the room. It takes its place from its record in the control panel's list. When the participant
// changes the window, it writes this into the record and tells the server.
class ResizableWindowExtended : public ResizableWindow {
    Q_OBJECT

public:
    explicit ResizableWindowExtended(const controlpanel::ViewSettingsPointer &settings);

    const controlpanel::ViewSettingsPointer viewSettigns;

    // Takes the place, the size and the visibility from the record.
    void updatePodParams();
    // If the room has hidden this window, shows it on this screen alone. The participant can hide it again.
    void showHere();

protected:
    // Writes the place and the size into the record, and tells the server.
    virtual void updateViewSettigns();
    // The window is hidden as long as this returns false.
    virtual bool hasSomething() const { return true; }
};

} // namespace palvant::desktop
