#include "platform/widgets/phone/ClickableContainer.h"

#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant {

ClickableContainer::ClickableContainer(QWidget *parent) : QPushButton(parent) {
    setAutoDefault(true); // Enter presses it
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
}

void ClickableContainer::childEvent(QChildEvent *event) {
    if (auto *child = qobject_cast<QWidget *>(event->child()); child && event->polished())
        child->setAttribute(Qt::WA_TransparentForMouseEvents);
    QPushButton::childEvent(event);
}

void ClickableContainer::mouseMoveEvent(QMouseEvent *event) {
    if (isDown())
        QPushButton::mouseMoveEvent(event);
}

void ClickableContainer::paintEvent(QPaintEvent *) {
    QStyleOptionButton option;
    initStyleOption(&option);
    QPainter painter(this);
    if (isDown())
        paintPanel(painter, rect(), theme::pressed, theme::radiusSmall);
    if (showsKeyboardFocus(option))
        paintFocus(painter, rect(), theme::radiusSmall);
}

SettingsRow::SettingsRow(const QString &picture, QWidget *parent)
    : ClickableContainer(parent), title(new Label), valueLabel(new Label("muted")) {
    auto *image = new ImageEX;
    image->setSource(picture);
    auto *more = new ImageEX;
    more->setSource(QString("chevron_right"));
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(dp(theme::gap), 0, dp(theme::gap), 0);
    row->setSpacing(dp(theme::gap));
    row->addWidget(image);
    row->addWidget(title);
    row->addWidget(valueLabel, 1);
    row->addWidget(more);
    for (ImageEX *icon : {image, more})
        icon->setFixedSize(dp(theme::iconSmall), dp(theme::iconSmall));
    valueLabel->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    setMinimumHeight(dp(theme::touch));
}

void SettingsRow::setTitle(const QString &text) {
    title->setText(text);
    tell();
}

void SettingsRow::setValue(const QString &value) {
    valueLabel->setText(value);
    tell();
}

QString SettingsRow::value() const {
    return valueLabel->text();
}

void SettingsRow::tell() {
    const QString value = valueLabel->text();
    setAccessibleName(value.isEmpty() ? title->text() : title->text() + ": " + value);
}

} // namespace palvant
