#include "desktop/share/FullScreen.h"

#include <QApplication>
#include <QKeyEvent>
#include <QLayout>

namespace palvant::desktop {

FullScreen::~FullScreen() {
    const QSignalBlocker blocker(this);
    setOn(false);
}

void FullScreen::setOn(bool isOn) {
    if (isOn == m_isOn)
        return;
    m_isOn = isOn;
    m_view->setAutoFillBackground(isOn); // hides the rest of the window, which lies below the view
    if (isOn) {
        m_window = m_view->window();
        m_place = new QWidget;
        delete m_view->parentWidget()->layout()->replaceWidget(m_view, m_place);
        m_place->installEventFilter(this);
        m_view->setParent(m_window);
        m_view->setGeometry(m_window->rect());
        m_view->show();
        m_view->raise();
        m_view->setFocus();
        m_before = m_window->windowState();
        m_window->setWindowState(m_before | Qt::WindowFullScreen);
        qApp->installEventFilter(this);
    } else {
        qApp->removeEventFilter(this);
        if (m_window)
            m_window->setWindowState(m_before);
        if (m_place) {
            delete m_place->parentWidget()->layout()->replaceWidget(m_place, m_view);
            m_place->removeEventFilter(this);
            m_place->deleteLater(); // not at once: this may be called by an event of m_place
            m_view->show();
        }
    }
    emit changed(isOn);
}

// A message box over the view needs the Escape key for itself.
bool FullScreen::isForView(const QEvent *event) const {
    const QWidget *focus = QApplication::focusWidget();
    return event->type() == QEvent::KeyPress &&
           static_cast<const QKeyEvent *>(event)->key() == Qt::Key_Escape &&
           (!focus || focus == m_view || m_view->isAncestorOf(focus));
}

bool FullScreen::eventFilter(QObject *object, QEvent *event) {
    if (object == m_window && event->type() == QEvent::Resize)
        m_view->setGeometry(m_window->rect());
    const bool isLeft = object == m_window && event->type() == QEvent::WindowStateChange &&
                        !(m_window->windowState() & Qt::WindowFullScreen);
    const bool isOutOfSight = object == m_place && event->type() == QEvent::Hide && !event->spontaneous();
    const bool isEscape = isForView(event);
    if (isLeft || isOutOfSight || isEscape)
        setOn(false);
    return isEscape;
}

} // namespace palvant::desktop
