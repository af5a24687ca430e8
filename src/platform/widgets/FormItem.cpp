#include "platform/widgets/FormItem.h"

#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

FormItem::FormItem(const QString &label, QWidget *input, QWidget *parent)
    : QWidget(parent), input(input), labelDisplay(new Label("caption")),
      indicatorDisplay(new Label("requiredMarker", "*")), noteDisplay(new Label) {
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
    column->addWidget(noteDisplay);
    noteDisplay->setWordWrap(true);
    indicatorDisplay->hide();
    setLabel(label);
    input->installEventFilter(this);
    // A complaint goes as soon as the participant changes what it is about.
    if (auto *line = qobject_cast<QLineEdit *>(input))
        connect(line, &QLineEdit::textEdited, line, [line] { markError(line, {}); });
    showNote();
}

void FormItem::setLabel(const QString &label) {
    labelDisplay->setText(label);
    labelDisplay->setVisible(!label.isEmpty());
    input->setAccessibleName(label);
}

void FormItem::setRequired(bool required) {
    indicatorDisplay->setVisible(required);
}

bool FormItem::eventFilter(QObject *object, QEvent *event) {
    if (event->type() == QEvent::DynamicPropertyChange)
        showNote();
    return QWidget::eventFilter(object, event);
}

void FormItem::setHelp(const QString &text) {
    help = text;
    showNote();
}

void FormItem::showNote() {
    const QString error = errorOf(input);
    noteDisplay->setStyleName(error.isEmpty() ? "caption" : "errorTip");
    noteDisplay->setText(error.isEmpty() ? help : error);
    noteDisplay->setVisible(!noteDisplay->text().isEmpty());
}

} // namespace palvant
