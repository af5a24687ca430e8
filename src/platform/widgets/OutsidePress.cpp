#include "platform/widgets/OutsidePress.h"

#include <QApplication>
#include <QEvent>
#include <QWidget>

namespace palvant {

OutsidePress::OutsidePress(QWidget *inside) : QObject(inside), m_inside(inside) {
    // A text field ignores a right click. If its parent got the click then, this would look like one outside.
    inside->setAttribute(Qt::WA_NoMousePropagation);
    qApp->installEventFilter(this);
}

bool OutsidePress::eventFilter(QObject *watched, QEvent *event) {
    const bool isPress = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin ||
                         event->type() == QEvent::TabletPress;
    auto *on = isPress && !QApplication::activePopupWidget() ? qobject_cast<QWidget *>(watched) : nullptr;
    if (on && on != m_inside && !m_inside->isAncestorOf(on))
        emit pressed(on);
    return false;
}

} // namespace palvant
