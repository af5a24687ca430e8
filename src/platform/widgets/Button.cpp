#include "platform/widgets/Button.h"

#include "platform/widgets/LongText.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/Words.h"

namespace palvant {

Button::Button(const QString &styleName, const QString &text, QWidget *parent) : QPushButton(parent) {
    setAutoDefault(true); // Enter presses it
    setStyleName(styleName);
    setText(text);
}

void Button::setStyleName(const QString &name) {
    if (std::exchange(m_styleName, name) == name && look)
        return;
    const Style &style = styleOf(name);
    look = style.button ? style.button : styleOf("greyButton").button;
    if (!style.imageSource.isEmpty())
        pictureName = style.imageSource;
    setFont(theme::font(style.font));
    updateGeometry();
    update();
}

void Button::setPicture(const QString &name) {
    if (std::exchange(pictureName, name) == name)
        return;
    updateGeometry();
    update();
}

// In a button's text, Qt makes the letter after "&" a shortcut. Names of people and files can have a "&" that
// means nothing like that, so it is doubled.
void Button::setText(const QString &text) {
    QPushButton::setText(shownPart(text, longestLine).replace("&", "&&"));
    updateGeometry();
}

QString Button::text() const {
    return QPushButton::text().replace("&&", "&");
}

void Button::setNewMessage(bool newMessage) {
    if (std::exchange(m_newMessage, newMessage) == newMessage)
        return;
    setAccessibleDescription(newMessage ? word("newMessages") : QString());
    update();
}

int Button::pictureSide() const {
    if (pictureName.isEmpty())
        return 0;
    const bool alone = text().isEmpty() && look->height >= theme::touch;
    return dp(alone ? theme::icon : theme::iconSmall);
}

int Button::widthAround(int textWidth) const {
    const int gap = textWidth && pictureSide() ? dp(look->gap) : 0;
    return std::max(dp(look->minimumWidth), 2 * dp(look->padding) + pictureSide() + gap + textWidth);
}

QSize Button::sizeHint() const {
    return {widthAround(theme::widthOf(text(), font())), dp(look->height)};
}

QSize Button::minimumSizeHint() const {
    const int shortest = std::min(text().size(), qsizetype(3));
    return {widthAround(shortest * fontMetrics().averageCharWidth()), dp(look->height)};
}

void Button::paintEvent(QPaintEvent *) {
    QStyleOptionButton option;
    initStyleOption(&option);
    const bool on = isChecked();
    const QColor fill =
        isDown() ? (on ? look->downAndSelected : look->down) : (on ? look->selected : look->up);
    const QColor color = on ? look->selectedText : look->text;

    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    if (!isEnabled())
        painter.setOpacity(theme::disabledOpacity);
    paintPanel(painter, rect(), fill, look->radius);
    // After a tap Qt goes on believing that the mouse is over the button.
    if (option.state & QStyle::State_MouseOver && theme::density() == theme::Density::Mouse)
        paintPanel(painter, rect(), theme::over, look->radius);

    const int side = pictureSide();
    const int gap = side && !text().isEmpty() ? dp(look->gap) : 0;
    const int room = width() - 2 * dp(look->padding) - side - gap;
    const QString label = fontMetrics().elidedText(text(), Qt::ElideRight, room);
    const int labelWidth = theme::widthOf(label, font());
    const QRect content =
        QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, {side + gap + labelWidth, height()}, rect());
    if (side) {
        const QRect place =
            QStyle::alignedRect(layoutDirection(), Qt::AlignLeft | Qt::AlignVCenter, {side, side}, content);
        painter.drawPixmap(place, palvant::picture(pictureName, color, place.size(), devicePixelRatioF()));
    }
    painter.setPen(color);
    painter.drawText(content, Qt::AlignRight | Qt::AlignVCenter | Qt::TextSingleLine, label);
    if (m_newMessage) {
        const int radius = dp(theme::gapSmall);
        painter.setPen(Qt::NoPen);
        painter.setBrush(theme::accent);
        painter.drawEllipse(QPoint(content.right() + radius / 2, height() / 2 - 2 * radius), radius, radius);
    }
    if (showsKeyboardFocus(option))
        paintFocus(painter, rect(), look->radius);
}

SimpleToggleButton::SimpleToggleButton(const QString &styleName, const QString &text, QWidget *parent)
    : Button(styleName, text, parent) {
    setCheckable(true);
}

} // namespace palvant
