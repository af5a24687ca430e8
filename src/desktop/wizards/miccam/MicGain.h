#pragma once

#include "desktop/wizards/WizardStep.h"

#include <optional>

namespace palvant {
class ValueSlider;
}

namespace palvant::desktop {

class MicrophoneTest;

// The step in which the participant sets the volume of the microphone and hears the result.
class MicGain final : public WizardStep {
    Q_OBJECT

public:
    // selectedMic returns the name of the microphone. It is called when the step begins.
    explicit MicGain(std::function<QString()> selectedMic);

    void setValue(int gain);
    std::optional<int> gainValue() const { return m_gainValue; } // empty until the step was shown

    void begin(bool isForward) override;
    void end() override;

private:
    const std::function<QString()> m_selectedMic;
    ValueSlider *const volumBar;
    MicrophoneTest *const m_test;
    int m_gain;
    std::optional<int> m_gainValue;
};

} // namespace palvant::desktop
