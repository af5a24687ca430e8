#pragma once

#include "desktop/PopupGroupExtended.h"

class QStackedWidget;

namespace palvant {
class Button;
}

namespace palvant::desktop {

class WizardStep;

// A dialog that leads through several steps. Enter goes to the next step.
class Wizard : public PopupGroupExtended {
    Q_OBJECT

public:
    void close(bool commit = false, const QVariant &data = {}) override;

protected:
    // On the last step, a button with the text finishLabel takes the place of "Next".
    Wizard(const QString &title, const QString &finishLabel);

    // Call this once, with all steps in their order.
    void setSteps(const QList<WizardStep *> &steps);
    WizardStep *shownStep() const;

    // Override these two to skip steps.
    virtual int stepAfter(int step) const { return step + 1; }
    virtual int stepBefore(int step) const { return step - 1; }
    // The number of the current step and the number of all steps, as the participant reads them.
    virtual std::pair<int, int> count() const;
    // Called when the participant presses the button of the last step.
    virtual void finish() { closeView(); }

    int currentStep() const;
    int totalSteps() const;

private:
    void go(int step);
    void checkButtonsEnabled();

    QStackedWidget *const viewStep;
    Label *const stepLabel;
    Button *const closeButton;
    Button *const prevButton;
    Button *const nextButton;
    Button *const saveButton;
};

} // namespace palvant::desktop
