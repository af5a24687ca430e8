#include "platform/widgets/Label.h"

#include "platform/widgets/LongText.h"
#include "platform/widgets/Styles.h"

namespace palvant {

Label::Label(const QString &styleName, const QString &text, QWidget *parent) : QLabel(parent) {
    setTextFormat(Qt::PlainText);
    setForegroundRole(QPalette::WindowText); // inside a button, Qt would take the colour of the button's text
    setStyleName(styleName);
    setText(text);
}

void Label::setText(const QString &text) {
    QLabel::setText(shownPart(text));
}

void Label::setStyleName(const QString &name) {
    const Style &style = styleOf(name);
    setFont(theme::font(style.font));
    setColor(style.color);
}

void Label::setColor(const QColor &color) {
    QPalette colors = palette();
    colors.setColor(QPalette::WindowText, color);
    QColor faded = color;
    faded.setAlphaF(color.alphaF() * theme::disabledOpacity);
    colors.setColor(QPalette::Disabled, QPalette::WindowText, faded);
    setPalette(colors);
}

QSize Label::sizeHint() const {
    const QSize whole = QLabel::sizeHint();
    return wordWrap() ? whole : QSize(theme::widthOf(line(), font()), whole.height());
}

QSize Label::minimumSizeHint() const {
    const QSize whole = QLabel::minimumSizeHint();
    const int letters = wordWrap() ? 8 : 3;
    return {std::min(whole.width(), letters * fontMetrics().averageCharWidth()), whole.height()};
}

int Label::heightForWidth(int width) const {
    return wordWrap() ? heightOfLines(text(), font(), width) : QLabel::heightForWidth(width);
}

QTextOption Label::wrapping() const {
    QTextOption option(QStyle::visualAlignment(layoutDirection(), alignment()));
    option.setWrapMode(wrapModeFor(text()));
    return option;
}

QString Label::line() const {
    return text().replace('\n', ' ');
}

void Label::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    const QRect place = contentsRect();
    painter.setPen(palette().color(foregroundRole()));
    if (wordWrap()) {
        painter.setFont(fontFor(text(), font()));
        painter.drawText(place, text(), wrapping());
        return;
    }
    painter.drawText(place, int(QStyle::visualAlignment(layoutDirection(), alignment())) | Qt::TextSingleLine,
                     fontMetrics().elidedText(line(), Qt::ElideRight, place.width()));
}

} // namespace palvant
