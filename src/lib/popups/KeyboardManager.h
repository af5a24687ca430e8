#pragma once

#include "lib/events/StaticDispatcher.h"

#include <QKeyEvent>
#include <QWidget>

namespace palvant {

class KeyboardEvent : public BasicEvent {
public:
    static inline const QString KEY_DOWN = "keyDown";
    static inline const QString KEY_UP = "keyUp";

    explicit KeyboardEvent(const QKeyEvent &key)
        : BasicEvent(key.type() == QEvent::KeyPress ? KEY_DOWN : KEY_UP), key(key.key()),
          modifiers(key.modifiers()) {}

    const int key;
    const Qt::KeyboardModifiers modifiers;
};

// Tells its subscribers about every key of the main window, whichever control has the focus. While a modal
// pop-up is open, it tells only this pop-up and the controls inside it.
class KeyboardManager final : public QObject, private StaticDispatcher {
    Q_OBJECT

public:
    static KeyboardManager &instance();

    using StaticDispatcher::subscribe;
    using StaticDispatcher::unsubscribe;

    // The main window. Until it is set, subscribers hear of no key. A phone client never sets it, since
    // Escape is the back key there.
    QWidget *stage() const { return m_stage; }
    void setStage(QWidget *stage);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    KeyboardManager() = default;

    QPointer<QWidget> m_stage;
};

} // namespace palvant
