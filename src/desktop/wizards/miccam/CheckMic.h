#pragma once

#include "desktop/wizards/WizardStep.h"

namespace palvant {
class MicrophonesList;
class SimpleToggleButton;
} // namespace palvant

namespace palvant::desktop {

class MicrophoneTest;

// The step in which the participant chooses a microphone and hears how it sounds.
class CheckMic final : public WizardStep {
    Q_OBJECT

public:
    CheckMic();

    void setValue(const QString &microphoneName);
    QString microphoneName() const { return m_microphoneName; } // null until a microphone is chosen

    void begin(bool isForward) override;
    void end() override;
    bool mayGoBack() const override { return !isMicWork(); }
    bool mayGoOn() const override;

private:
    bool isMicWork() const;
    void test(bool isOn);

    MicrophonesList *const micList;
    SimpleToggleButton *const recordButton;
    MicrophoneTest *const m_test;
    QString m_microphoneName;
};

} // namespace palvant::desktop
