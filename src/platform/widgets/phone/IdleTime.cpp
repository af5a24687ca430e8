#include "platform/widgets/phone/IdleTime.h"

namespace palvant {

IdleTime::IdleTime(QObject *parent) : QObject(parent) {
    m_timer.start(100, this);
    qApp->installEventFilter(this);
}

void IdleTime::tick() {
    emit idle(m_isTabbing ? 0 : ++m_ticks);
}

void IdleTime::timerEvent(QTimerEvent *) {
    tick();
}

bool IdleTime::eventFilter(QObject *object, QEvent *event) {
    if (!object->isWindowType())
        return false;
    if (event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent *>(event)->key();
        m_isTabbing |= key == Qt::Key_Tab || key == Qt::Key_Backtab;
    } else if (event->type() == QEvent::TouchBegin || event->type() == QEvent::MouseButtonPress) {
        m_isTabbing = false;
    }
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
        m_isTouched = true;
        break;
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
        m_isTouched = false;
        break;
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseMove:
    case QEvent::Wheel:
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        break;
    default:
        return false;
    }
    m_ticks = 0;
    const bool isPressed = m_isTouched || QGuiApplication::mouseButtons();
    if (std::exchange(m_isPressed, isPressed) != isPressed)
        emit pressedChanged(isPressed);
    return false;
}

} // namespace palvant
