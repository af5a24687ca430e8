/*
 * Lines up toggle buttons at the end of a row, each tied directly to the visibility of one widget.
 */
#include "lib/whiteboard/FooterPanel.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"

namespace palvant::whiteboard {

FooterPanel::FooterPanel(QWidget *parent) : QWidget(parent) {
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addStretch();
}

void FooterPanel::addSwitch(const char *name, const QString &picture, QWidget *switched) {
    auto *button = new SimpleToggleButton("quietButton");
    button->setPicture(picture);
    // Before the window is shown, isVisible would be false for every widget. isHidden tells
    // whether the widget itself was hidden.
    button->setSelected(!switched->isHidden());
    // The lambda keeps the pointer and not a copy of the text, so `name` should be a literal.
    inEachLanguage(button, [button, name] {
        button->setAccessibleName(text("whiteboard", name));
        button->setToolTip(button->accessibleName());
    });
    connect(button, &QAbstractButton::clicked, switched, &QWidget::setVisible);
    static_cast<QHBoxLayout *>(layout())->addWidget(button);
}

} // namespace palvant::whiteboard
