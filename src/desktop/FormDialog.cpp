#include "desktop/FormDialog.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QVBoxLayout>

namespace palvant::desktop {

static constexpr int leastWidth = 740;

FormDialog::FormDialog(const QString &title, const QString &okLabel)
    : PopupGroupExtended(title), okButton(new Button("greenButton", okLabel)), m_fields(new QVBoxLayout) {
    setMinimumWidth(dp(leastWidth));
    auto *cancelButton = new Button("greyButton", text("desktop", "cancel"));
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

} // namespace palvant::desktop
