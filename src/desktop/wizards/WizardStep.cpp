#include "desktop/wizards/WizardStep.h"

#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QVBoxLayout>

namespace palvant::desktop {

WizardStep::WizardStep(const QString &title) : m_column(new QVBoxLayout) {
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->addLayout(m_column);
    page->addStretch();
    m_column->setSpacing(dp(theme::gap));
    auto *heading = new Label("strong", title);
    heading->setWordWrap(true);
    add(heading);
}

void WizardStep::add(QWidget *part) {
    m_column->addWidget(part);
}

void WizardStep::explain(const QString &text, const QString &panelStyle) {
    auto *panel = new Panel(panelStyle);
    auto *rows = new QVBoxLayout(panel);
    rows->addWidget(paragraph(text));
    add(panel);
}

QWidget *WizardStep::paragraph(const QString &text) {
    auto *paragraph = new Label({}, text);
    paragraph->setWordWrap(true);
    return paragraph;
}

QWidget *WizardStep::illustrated(const QString &picture, QWidget *part) {
    auto *line = new QWidget;
    auto *row = new QHBoxLayout(line);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::gap));
    auto *image = new ImageEX;
    image->setSource(picture);
    image->setFixedSize(image->sizeHint());
    row->addWidget(image);
    row->addWidget(part, 1);
    return line;
}

} // namespace palvant::desktop
