#pragma once

#include "desktop/wizards/WizardStep.h"

#include <optional>

namespace palvant {
class ValueSlider;
}

namespace palvant::desktop {

class MicrophoneTest;

// How loud the microphone is, while participants hear themselves.
class MicGain final : public WizardStep {
    Q_OBJECT

public:
    // The microphone is the one that is chosen when the step begins.
    explicit MicGain(std::function<QString()> selectedMic);

    void setValue(int gain);
    std::optional<int> gainValue() const { return m_gainValue; } // none before it was heard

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
