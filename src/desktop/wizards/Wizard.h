#pragma once

#include "desktop/PopupGroupExtended.h"

class QStackedWidget;

namespace palvant {
class Button;
}

namespace palvant::desktop {

class WizardStep;

// A dialog that leads through its steps, one after another. Enter goes on.
class Wizard : public PopupGroupExtended {
    Q_OBJECT

public:
    void close(bool commit = false, const QVariant &data = {}) override;

protected:
    // On the last step, a button of that name takes the place of the one that goes on.
    Wizard(const QString &title, const QString &finishLabel);

    // All of them, from the first one on, once they are made.
    void setSteps(const QList<WizardStep *> &steps);
    WizardStep *shownStep() const;

    // Some may be passed over.
    virtual int stepAfter(int step) const { return step + 1; }
    virtual int stepBefore(int step) const { return step - 1; }
    // What the participant reads: the number of the step, and that of all.
    virtual std::pair<int, int> count() const;
    // It ends with the last step's button.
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
