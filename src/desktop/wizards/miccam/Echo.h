#pragma once

#include "desktop/wizards/WizardStep.h"

class QCheckBox;
class QRadioButton;

namespace palvant::desktop {

// The step in which the participant chooses whether the sound of the loudspeakers is removed from that of the
// microphone, and in which mode.
class Echo final : public WizardStep {
    Q_OBJECT

public:
    Echo();

    // If isEcho is false, the first mode is selected again.
    void setValue(bool isEcho, const QString &mode);
    bool isEcho() const;
    QString echoQuality() const; // "halfDuplex" or "fullDuplex"

private:
    QWidget *makeChoice();

    QCheckBox *const selectEcho;
    QRadioButton *const radio1; // "halfDuplex"
    QRadioButton *const radio2; // "fullDuplex"
};

} // namespace palvant::desktop
