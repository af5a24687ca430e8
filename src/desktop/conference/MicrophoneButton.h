#pragma once

#include "lib/clock/Clock.h"

#include <QWidget>

namespace palvant {
class PressCapture;
class ToggleButtonWithIcon;
} // namespace palvant

namespace palvant::conference {
class ConferenceModel;
}

namespace palvant::desktop {

class LevelMeter;

// Switches the participant's microphone on and off. With push-to-talk, the microphone is on only while the
// button is pressed. Beside the button are a level meter, and a slider for the volume.
class MicrophoneButton final : public QWidget {
    Q_OBJECT

public:
    MicrophoneButton();

private:
    void showState();
    void showLevel();
    void talkPressed();
    void talkReleased();
    void lockClicked();
    QWidget *makeVolumeButton();

    conference::ConferenceModel &m_model;
    ToggleButtonWithIcon *const talkButton;
    ToggleButtonWithIcon *const lockButton; // switches push-to-talk on and off
    LevelMeter *const micEqualizer;
    PressCapture *const m_press;
    bool m_endsWithPress = false;
    Timer m_meter{1000};
};

} // namespace palvant::desktop
