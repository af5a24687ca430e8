#include "platform/widgets/Label.h"

#include "platform/widgets/Styles.h"

namespace palvant {

Label::Label(const QString &styleName, const QString &text, QWidget *parent) : QLabel(parent) {
    setTextFormat(Qt::PlainText);
    setForegroundRole(QPalette::WindowText); // not that of a button around it
    setStyleName(styleName);
    setText(text);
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
    return wordWrap() ? whole
                      : QSize(std::min(whole.width(), 3 * fontMetrics().averageCharWidth()), whole.height());
}

QString Label::line() const {
    return text().replace('\n', ' ');
}

void Label::paintEvent(QPaintEvent *event) {
    if (wordWrap()) {
        QLabel::paintEvent(event);
        return;
    }
    QPainter painter(this);
    const QRect place = contentsRect();
    painter.setPen(palette().color(foregroundRole()));
    painter.drawText(place, int(QStyle::visualAlignment(layoutDirection(), alignment())) | Qt::TextSingleLine,
                     fontMetrics().elidedText(line(), Qt::ElideRight, place.width()));
}

} // namespace palvant
