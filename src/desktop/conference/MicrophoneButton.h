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

// Switches the participant's microphone, or holds it open for as long as the button is pressed. Beside it
// stand how loud it is, and how loud it shall be.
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
    ToggleButtonWithIcon *const lockButton; // push-to-talk
    LevelMeter *const micEqualizer;
    PressCapture *const m_press;
    bool m_endsWithPress = false;
    Timer m_meter{1000};
};

} // namespace palvant::desktop
