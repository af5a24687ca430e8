#pragma once

#include "desktop/wizards/WizardStep.h"

class QGridLayout;

namespace palvant::desktop {

// The last step of a wizard. It lists what the participant has chosen, before this is saved.
class SummaryStep final : public WizardStep {
    Q_OBJECT

public:
    // The name and the present value of each choice. A number from 0 to 100 is shown as a bar.
    using Choices = QList<std::pair<QString, QVariant>>;

    SummaryStep(const QString &title, const QString &note, std::function<Choices()> choices);

    void begin(bool isForward) override;

private:
    const std::function<Choices()> m_choices;
    QWidget *const m_panel;
    QPointer<QWidget> m_rows;
};

} // namespace palvant::desktop
