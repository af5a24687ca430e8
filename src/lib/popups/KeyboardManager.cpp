#include "lib/popups/KeyboardManager.h"

#include "platform/widgets/PopUpLayer.h"

namespace palvant {

KeyboardManager &KeyboardManager::instance() {
    static KeyboardManager manager;
    return manager;
}

void KeyboardManager::setStage(QWidget *stage) {
    m_stage = stage;
    qApp->removeEventFilter(this);
    if (stage)
        qApp->installEventFilter(this);
}

static bool liesIn(const QObject *listener, const QWidget *popUp) {
    while (listener && listener != popUp)
        listener = listener->parent();
    return listener;
}

bool KeyboardManager::eventFilter(QObject *object, QEvent *event) {
    const bool isKey = event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease;
    if (!isKey || !m_stage || QApplication::activePopupWidget() ||
        object != m_stage->window()->windowHandle())
        return false;
    // A key that closes a pop-up must not reach the pop-up below it. So the topmost pop-up is looked up
    // before the subscribers are called, and again afterwards.
    const auto topModal = [this] {
        const PopUpLayer *const layer = PopUpLayer::of(m_stage);
        return layer ? layer->topModal() : nullptr;
    };
    const QPointer<PopUp> modal = topModal();
    const PopUp *const before = modal;
    deliver(KeyboardEvent(*static_cast<QKeyEvent *>(event)),
            [&](const QObject *listener) { return !before || (modal && liesIn(listener, modal)); });
    return before && topModal() != before;
}

} // namespace palvant
