#pragma once

#include "desktop/wizards/WizardStep.h"

class QButtonGroup;

namespace palvant::desktop {

// One choice of several.
class ChoiceStep final : public WizardStep {
    Q_OBJECT

public:
    explicit ChoiceStep(const QString &title);

    // Its text is what the participant reads; beside the picture, if there is one.
    void addChoice(const QString &value, const QString &text, QWidget *picture = nullptr);
    void choose(const QString &value);
    using WizardStep::explain;

    QString value() const; // null while nothing is chosen
    QString label() const;

private:
    QButtonGroup *const m_choices;
};

} // namespace palvant::desktop
