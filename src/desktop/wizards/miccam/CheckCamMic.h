#pragma once

#include "desktop/wizards/WizardStep.h"

namespace palvant {
class ImageEX;
class Label;
} // namespace palvant

namespace palvant::desktop {

// The step that shows whether there are a camera and a microphone, and whether the program may use them. When
// the participant comes from the step before, the operating system asks for permission.
class CheckCamMic final : public WizardStep {
    Q_OBJECT

public:
    CheckCamMic();

    const bool isMic; // whether there was a microphone when the wizard opened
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
    void showDevices();

    const Line m_camera;
    const Line m_microphone;
    int m_turn = 0; // changes when the step ends, so that late answers are ignored
};

} // namespace palvant::desktop
