#pragma once

#include "desktop/wizards/WizardStep.h"

class QRadioButton;

namespace palvant::desktop {

// Whether the participant has a headset.
class MicrophoneWorkType final : public WizardStep {
    Q_OBJECT

public:
    MicrophoneWorkType();

    void setValue(bool isHeadset);
    bool isHeadset() const;
    bool isSelected() const;
    bool mayGoOn() const override { return isSelected(); }

private:
    QRadioButton *const radio1; // a headset
    QRadioButton *const radio2; // none
};

} // namespace palvant::desktop
