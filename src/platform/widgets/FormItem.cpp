#include "platform/widgets/FormItem.h"

#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

FormItem::FormItem(const QString &label, QWidget *input, QWidget *parent)
    : QWidget(parent), input(input), labelDisplay(new Label("caption")),
      indicatorDisplay(new Label("requiredMarker", "*")), errorDisplay(new Label("errorTip")) {
    auto *head = new QHBoxLayout;
    head->setSpacing(dp(theme::gapSmall));
    head->addWidget(labelDisplay);
    head->addWidget(indicatorDisplay);
    head->addStretch();
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addLayout(head);
    column->addWidget(input);
    column->addWidget(errorDisplay);
    errorDisplay->setWordWrap(true);
    indicatorDisplay->hide();
    setLabel(label);
    input->installEventFilter(this);
    showError();
}

void FormItem::setLabel(const QString &label) {
    labelDisplay->setText(label);
    input->setAccessibleName(label);
}

void FormItem::setRequired(bool required) {
    indicatorDisplay->setVisible(required);
}

bool FormItem::eventFilter(QObject *object, QEvent *event) {
    if (event->type() == QEvent::DynamicPropertyChange)
        showError();
    return QWidget::eventFilter(object, event);
}

void FormItem::showError() {
    const QString error = errorOf(input);
    errorDisplay->setText(error);
    errorDisplay->setVisible(!error.isEmpty());
}

} // namespace palvant
