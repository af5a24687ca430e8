#pragma once

#include <QWidget>

namespace palvant::desktop {

// The buttons for the participant's own camera and microphone. Each button is shown only if the participant
// may use the device.
class ConferenceButtonsView final : public QWidget {
    Q_OBJECT

public:
    ConferenceButtonsView();
};

// Returns whether the computer has a microphone, or else a camera. If it has none, tells the participant so.
bool findDevice(bool isMicrophone);

} // namespace palvant::desktop
