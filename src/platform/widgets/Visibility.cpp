#include "platform/widgets/Visibility.h"

#include <QEvent>

namespace palvant {

Visibility::Visibility(QWidget *widget) : m_widget(widget), m_isSeen(widget->isVisible()) {
    widget->installEventFilter(this);
}

bool Visibility::eventFilter(QObject *, QEvent *event) {
    if (event->type() == QEvent::Show || event->type() == QEvent::Hide)
        QMetaObject::invokeMethod(this, &Visibility::refresh, Qt::QueuedConnection);
    return false;
}

void Visibility::refresh() {
    const bool isSeen = m_widget->isVisible();
    if (std::exchange(m_isSeen, isSeen) != isSeen)
        emit changed(isSeen);
}

} // namespace palvant
