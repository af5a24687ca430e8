#include "platform/widgets/IdleTime.h"

namespace palvant {

IdleTime::IdleTime(QObject *parent) : QObject(parent) {
    m_timer.start(100, this);
    qApp->installEventFilter(this);
}

void IdleTime::tick() {
    emit idle(++m_ticks);
}

void IdleTime::timerEvent(QTimerEvent *) {
    tick();
}

bool IdleTime::eventFilter(QObject *object, QEvent *event) {
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseMove:
    case QEvent::Wheel:
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        if (object->isWindowType())
            m_ticks = 0;
        break;
    default:
        break;
    }
    return false;
}

} // namespace palvant
