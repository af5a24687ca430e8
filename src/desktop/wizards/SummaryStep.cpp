#include "desktop/wizards/SummaryStep.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ProgressBar.h"

#include <QGridLayout>

namespace palvant::desktop {

SummaryStep::SummaryStep(const QString &title, const QString &note, std::function<Choices()> choices)
    : WizardStep(title), m_choices(std::move(choices)), m_panel(new Panel("standartGroup")) {
    new QVBoxLayout(m_panel);
    add(m_panel);
    explain(note, "yellowGroup");
}

void SummaryStep::begin(bool) {
    delete m_rows;
    m_rows = new QWidget;
    m_panel->layout()->addWidget(m_rows);
    auto *rows = new QGridLayout(m_rows);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->setSpacing(dp(theme::gap));
    rows->setColumnStretch(1, 1);
    for (const auto &[name, value] : m_choices()) {
        const int row = rows->rowCount();
        rows->addWidget(new Label("muted", name), row, 0, Qt::AlignTop);
        if (value.typeId() == QMetaType::Int) {
            auto *bar = new ProgressBar(name);
            bar->setLabel("%3");
            bar->setLabelPlacement(ProgressBar::RIGHT);
            bar->setProgress(value.toInt(), 100);
            rows->addWidget(bar, row, 1);
        } else {
            const QString choice = value.toString();
            auto *shown = new Label({}, choice.isEmpty() ? text("wizards", "noDevice") : choice);
            shown->setWordWrap(true);
            rows->addWidget(shown, row, 1);
        }
    }
}

} // namespace palvant::desktop
