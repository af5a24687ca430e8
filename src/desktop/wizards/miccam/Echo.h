#pragma once

#include "desktop/wizards/WizardStep.h"

class QCheckBox;
class QRadioButton;

namespace palvant::desktop {

// Whether the microphone keeps out what the loudspeakers play, and how.
class Echo final : public WizardStep {
    Q_OBJECT

public:
    Echo();

    // Without an echo to keep out, the first mode is selected again.
    void setValue(bool isEcho, const QString &mode);
    bool isEcho() const;
    QString echoQuality() const; // the mode

private:
    QWidget *makeChoice();

    QCheckBox *const selectEcho;
    QRadioButton *const radio1; // "halfDuplex"
    QRadioButton *const radio2; // "fullDuplex"
};

} // namespace palvant::desktop
