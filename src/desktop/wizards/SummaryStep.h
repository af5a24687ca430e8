#pragma once

#include "desktop/wizards/WizardStep.h"

class QGridLayout;

namespace palvant::desktop {

// What has been chosen, before it is saved.
class SummaryStep final : public WizardStep {
    Q_OBJECT

public:
    // The names of the choices, and what they are now; a number from 0 to 100 shows as a bar.
    using Choices = QList<std::pair<QString, QVariant>>;

    SummaryStep(const QString &title, const QString &note, std::function<Choices()> choices);

    void begin(bool isForward) override;

private:
    const std::function<Choices()> m_choices;
    QWidget *const m_panel;
    QPointer<QWidget> m_rows;
};

} // namespace palvant::desktop
