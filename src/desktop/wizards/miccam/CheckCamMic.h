#pragma once

#include "desktop/wizards/WizardStep.h"

namespace palvant {
class ImageEX;
class Label;
} // namespace palvant

namespace palvant::desktop {

// Whether there are a camera and a microphone, and whether the program may use them. Going forward to this
// step has the system ask the participant.
class CheckCamMic final : public WizardStep {
    Q_OBJECT

public:
    CheckCamMic();

    const bool isMic; // as the computer was when the wizard opened
    const bool isCam;

    void begin(bool isForward) override;
    void end() override { ++m_turn; }
    bool mayGoOn() const override;

private:
    struct Line {
        ImageEX *picture;
        Label *state;
    };
    Line addLine(const QString &name);
    void ask();
    void show();

    const Line m_camera;
    const Line m_microphone;
    int m_turn = 0; // an answer may come too late
};

} // namespace palvant::desktop
