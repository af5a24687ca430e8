#include "desktop/permissions/RightsDialog.h"

#include "desktop/permissions/OwnLoss.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::desktop {

using permissions::PermissionVO;

RightsDialog::RightsDialog(const QString &title, const QSize &size, const QString &marks)
    : m_marks(marks), m_buttons(new QHBoxLayout) {
    auto *okButton = new Button("greenButton");
    auto *applyButton = new Button("greyButton");
    auto *cancelButton = new Button("greyButton");
    inEachLanguage(this, [=, this] {
        setWindowTitle(text("permissions", title));
        okButton->setText(text("permissions", "btnOk"));
        applyButton->setText(text("permissions", "btnApply"));
        cancelButton->setText(text("permissions", "btnCancel"));
    });
    m_buttons->setSpacing(dp(theme::gap));
    m_buttons->addStretch();
    for (QWidget *button : {cancelButton, applyButton, okButton})
        m_buttons->addWidget(button);
    resize(dp(size.width()), dp(size.height()));
    setResizable();
    setMainButton(okButton);
    connect(okButton, &QAbstractButton::clicked, this, [this] { finish(true); });
    connect(applyButton, &QAbstractButton::clicked, this, [this] { finish(false); });
    connect(cancelButton, &QAbstractButton::clicked, this, &RightsDialog::closeView);
    permissions::follow(this, {PermissionVO::ROOM_ADMINISTRATION}, [this](bool isAllowed) {
        if (!isAllowed)
            withdraw();
    });
}

QString RightsDialog::labelOf(const QString &name) {
    const QString label = text("permissions", name);
    return label.isEmpty() ? name : label;
}

void RightsDialog::setEditor(QWidget *editor) {
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(editor, 1);
    column->addLayout(m_buttons);
    setContent(content);
}

void RightsDialog::finish(bool closes) {
    const auto send = [closes, self = QPointer(this)] {
        if (!self || self->m_isWithdrawn)
            return;
        self->save();
        if (closes)
            self->closeView();
    };
    if (const QString loss = ownLoss(); !loss.isEmpty())
        confirmOwnLoss(loss, send);
    else
        send();
}

void RightsDialog::withdraw() {
    if (std::exchange(m_isWithdrawn, true))
        return;
    setEnabled(false); // nothing can be changed any more while the dialog closes
    closeView();
    AlertEX::show({.message = text("permissions", "remove_permission_text") + ' ' + m_marks.front() +
                              labelOf(PermissionVO::ROOM_ADMINISTRATION) + m_marks.back(),
                   .title = text("permissions", "attention"),
                   .comesByItself = true,
                   .okLabel = text("permissions", "btnHide")});
}

} // namespace palvant::desktop
