#pragma once

#include "desktop/wizards/WizardStep.h"

class QRadioButton;

namespace palvant::desktop {

// The step that asks whether the participant has a headset.
class MicrophoneWorkType final : public WizardStep {
    Q_OBJECT

public:
    MicrophoneWorkType();

    void setValue(bool isHeadset);
    bool isHeadset() const;
    bool isSelected() const;
    bool mayGoOn() const override { return isSelected(); }

private:
    QRadioButton *const radio1; // with a headset
    QRadioButton *const radio2; // without a headset
};

} // namespace palvant::desktop
