#pragma once

#include "support/Wait.h"

namespace palvant::test {

// Input as a person gives it: a place in the window is tapped, or a key goes to the control that has the
// focus. So a control that something covers gets nothing. QTest's own functions for widgets would reach it.
inline void tap(QWidget *window, const QPoint &point) {
    QTest::mouseClick(window->window()->windowHandle(), Qt::LeftButton, {},
                      window->mapTo(window->window(), point));
}

inline void tap(QWidget *widget) {
    tap(widget, widget->rect().center());
}

// Whether a tap reaches the control. Something may cover it, or its box has just come.
inline bool isReached(const QWidget *control) {
    const QWidget *window = control->window();
    const QWidget *hit = window->childAt(control->mapTo(window, control->rect().center()));
    return hit == control || control->isAncestorOf(hit);
}

// Whether nothing in the window moves or fades any more. Endless movements don't count.
inline bool isStill(const QWidget &window) {
    return std::ranges::none_of(window.findChildren<QAbstractAnimation *>(), [](const auto *movement) {
        return movement->state() == QAbstractAnimation::Running && movement->totalDuration() >= 0;
    });
}

inline void type(QWidget *window, Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    QTest::keyClick(window->window()->windowHandle(), key, modifiers);
}

// What an input method sends: a text that is complete, and the word that it is still composing.
inline void compose(QWidget *field, const QString &complete, const QString &word = {}) {
    QInputMethodEvent event(word, {});
    event.setCommitString(complete);
    QApplication::sendEvent(field, &event);
}

// Shows the window, makes it active, and gives it the size of a usual phone.
inline void show(QWidget &window, const QSize &size = {640, 360}) {
    window.resize(size);
    window.show();
    QApplication::setActiveWindow(&window);
    QVERIFY(QTest::qWaitForWindowActive(&window));
}

} // namespace palvant::test
