#pragma once

#include "desktop/wizards/WizardStep.h"

class QButtonGroup;

namespace palvant::desktop {

// A step in which the participant chooses one of several values.
class ChoiceStep final : public WizardStep {
    Q_OBJECT

public:
    explicit ChoiceStep(const QString &title);

    // The participant reads the text, and sees the picture beside it, if there is one.
    void addChoice(const QString &value, const QString &text, QWidget *picture = nullptr);
    void choose(const QString &value);
    using WizardStep::explain;

    QString value() const; // null while nothing is chosen
    QString label() const;

private:
    QButtonGroup *const m_choices;
};

} // namespace palvant::desktop
