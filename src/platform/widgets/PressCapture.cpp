#include "platform/widgets/PressCapture.h"

namespace palvant {

PressCapture::PressCapture(QWidget *widget) : QObject(widget), m_widget(widget) {}

void PressCapture::start() {
    if (!std::exchange(m_active, true))
        qApp->installEventFilter(this);
}

void PressCapture::stop() {
    if (std::exchange(m_active, false))
        qApp->removeEventFilter(this);
}

bool PressCapture::eventFilter(QObject *object, QEvent *event) {
    if (object != m_widget->window()->windowHandle())
        return false;
    switch (event->type()) {
    case QEvent::MouseMove:
        emit moved(static_cast<QMouseEvent *>(event)->globalPosition());
        break;
    case QEvent::MouseButtonRelease:
        stop();
        emit released(static_cast<QMouseEvent *>(event)->globalPosition());
        break;
    case QEvent::FocusOut:
    case QEvent::Hide:
    case QEvent::TouchCancel:
        stop();
        emit lost();
        break;
    default:
        break;
    }
    return false;
}

} // namespace palvant
