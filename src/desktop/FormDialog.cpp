#include "desktop/FormDialog.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QVBoxLayout>

namespace palvant::desktop {

static constexpr int leastWidth = 740;

FormDialog::FormDialog(const QString &bundle, const QString &title, const QString &okLabel)
    : okButton(new Button("greenButton")), m_bundle(bundle), m_fields(new QVBoxLayout) {
    setMinimumWidth(dp(leastWidth));
    auto *cancelButton = new Button("greyButton");
    inEachLanguage(this, [=, this] {
        setWindowTitle(text(bundle, title));
        okButton->setText(text(bundle, okLabel));
        cancelButton->setText(text("desktop", "cancel"));
    });
    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(dp(theme::gap));
    buttons->addStretch();
    buttons->addWidget(cancelButton);
    buttons->addWidget(okButton);
    m_fields->setSpacing(dp(theme::gap));
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::margin));
    column->addLayout(m_fields);
    column->addLayout(buttons);
    setContent(content);
    setMainButton(okButton);
    connect(okButton, &QAbstractButton::clicked, this, [this] {
        confirm();
        closeView();
    });
    connect(cancelButton, &QAbstractButton::clicked, this, &FormDialog::closeView);
}

void FormDialog::add(QWidget *field) {
    m_fields->addWidget(field);
}

void FormDialog::add(const QString &label, QWidget *input) {
    auto *field = new FormItem({}, input);
    inEachLanguage(field, [=, this] { field->setLabel(text(m_bundle, label)); });
    add(field);
}

} // namespace palvant::desktop
