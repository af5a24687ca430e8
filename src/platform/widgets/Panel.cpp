#include "platform/widgets/Panel.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant {

Panel::Panel(const QString &styleName, QWidget *parent) : QWidget(parent), styleName(styleName) {
    const int padding = dp(styleOf(styleName).padding);
    setContentsMargins(padding, padding, padding, padding);
}

void Panel::paintEvent(QPaintEvent *) {
    const Style &style = styleOf(styleName);
    QPainter painter(this);
    paintPanel(painter, rect(), style.fill, style.radius);
}

void RollContainer::enterEvent(QEnterEvent *) {
    over = isEnabled();
    update();
}

void RollContainer::leaveEvent(QEvent *) {
    over = false;
    update();
}

void RollContainer::paintEvent(QPaintEvent *event) {
    Panel::paintEvent(event);
    if (!over)
        return;
    QPainter painter(this);
    paintPanel(painter, rect(), theme::raised, theme::radiusSmall);
}

} // namespace palvant
