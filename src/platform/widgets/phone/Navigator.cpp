#include "platform/widgets/phone/Navigator.h"

#include "platform/device/Device.h"
#include "platform/widgets/PopUpLayer.h"

namespace palvant {

Navigator::Navigator(QWidget *parent) : QWidget(parent) {
    qApp->installEventFilter(this);
    Device &device = Device::instance();
    connect(&device, &Device::keyboardActivating, this, [this] { tellKeyboard(SoftKeyboard::Activating); });
    connect(&device, &Device::keyboardActivated, this, [this] { tellKeyboard(SoftKeyboard::Activate); });
    connect(&device, &Device::keyboardDeactivated, this, [this] { tellKeyboard(SoftKeyboard::Deactivate); });
}

Navigator *Navigator::of(const QWidget *widget) {
    while (widget && !qobject_cast<const Navigator *>(widget))
        widget = widget->parentWidget();
    return const_cast<Navigator *>(static_cast<const Navigator *>(widget));
}

void Navigator::pushView(View *view) {
    QWidget *const before = activeView();
    view->setParent(this);
    m_views << view;
    changeView(before);
}

void Navigator::popView() {
    if (m_views.isEmpty())
        return;
    View *const before = m_views.takeLast();
    changeView(before);
    before->deleteLater();
}

void Navigator::popAll() {
    if (m_views.isEmpty())
        return;
    QWidget *const before = activeView();
    for (View *view : std::exchange(m_views, {}))
        view->deleteLater();
    changeView(before);
}

void Navigator::changeView(QWidget *before) {
    setViewMenuOpen(false);
    View *const now = activeView();
    if (now) {
        place();
        now->show();
        now->raise();
        if (PopUpLayer *layer = PopUpLayer::of(this))
            layer->raise();
        // The view itself gets the focus, not a text field in it, which would bring up the soft keyboard.
        now->setFocus();
    }
    if (before)
        before->hide();
    emit activeViewChanged(now);
}

void Navigator::place() {
    const QRect area = rect().adjusted(0, 0, 0, -Device::instance().keyboardHeight());
    for (View *view : m_views)
        view->setGeometry(area);
}

void Navigator::setViewMenuOpen(bool open) {
    if (open == isViewMenuOpen())
        return;
    if (!open) {
        m_menu->close();
    } else if (View *view = activeView(); view && !view->actions().isEmpty()) {
        m_menu = new ViewMenu(view->actions());
        m_menu->setAccessibleName(view->windowTitle());
        m_menu->open(this, true);
    }
}

void Navigator::listenToKeyboard(QObject *listener, std::function<void(SoftKeyboard)> call, int priority) {
    const auto after = std::find_if(m_listeners.begin(), m_listeners.end(),
                                    [=](const Listener &one) { return one.priority < priority; });
    m_listeners.insert(after, {listener, std::move(call), priority, ++m_lastNumber});
}

void Navigator::stopListening(QObject *listener) {
    m_listeners.removeIf([=](const Listener &one) { return !one.object || one.object == listener; });
}

bool Navigator::isListening(quint64 number) const {
    return std::any_of(m_listeners.begin(), m_listeners.end(),
                       [=](const Listener &one) { return one.object && one.number == number; });
}

void Navigator::tellKeyboard(SoftKeyboard notice) {
    if (notice != SoftKeyboard::Activating)
        place();
    for (const Listener &one : QList(m_listeners)) {
        if (isListening(one.number))
            one.call(notice);
    }
    View *const view = activeView();
    if (!view)
        return;
    switch (notice) {
    case SoftKeyboard::Activating:
        emit view->softKeyboardActivating();
        break;
    case SoftKeyboard::Activate:
        emit view->softKeyboardActivate();
        break;
    case SoftKeyboard::Deactivate:
        emit view->softKeyboardDeactivate();
        break;
    }
}

void Navigator::resizeEvent(QResizeEvent *) {
    place();
}

// Filters the window, which gets each key exactly once, whatever has the focus. While a list of choices is
// open, that list gets the keys.
bool Navigator::eventFilter(QObject *object, QEvent *event) {
    const bool press = event->type() == QEvent::KeyPress;
    if ((!press && event->type() != QEvent::KeyRelease) || object != window()->windowHandle() ||
        QApplication::activePopupWidget())
        return false;
    const int key = static_cast<QKeyEvent *>(event)->key();
    const bool back = Device::instance().isBackKey(key);
    if (!back && key != Qt::Key_Menu)
        return false;
    event->accept(); // otherwise the phone's system would put the program into the background
    const int before = std::exchange(m_keyDown, press ? key : 0);
    if (press || before != key)
        return true;
    if (isViewMenuOpen())
        setViewMenuOpen(false);
    else if (back)
        emit backPressed();
    else if (const PopUpLayer *layer = PopUpLayer::of(this); !layer || !layer->topModal())
        setViewMenuOpen(true);
    return true;
}

} // namespace palvant
