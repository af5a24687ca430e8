#pragma once

#include <QtTest>

namespace palvant::test {

// Input as a person gives it: to the window, at a place or to whoever has the focus. What is covered gets
// nothing; QTest's functions for widgets would reach it all the same.
inline void tap(QWidget *window, const QPoint &point) {
    QTest::mouseClick(window->window()->windowHandle(), Qt::LeftButton, {},
                      window->mapTo(window->window(), point));
}

inline void tap(QWidget *widget) {
    tap(widget, widget->rect().center());
}

inline void type(QWidget *window, Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    QTest::keyClick(window->window()->windowHandle(), key, modifiers);
}

// Shown, active, and as large as the phone that we lay out for.
inline void show(QWidget &window, const QSize &size = {640, 360}) {
    window.resize(size);
    window.show();
    QApplication::setActiveWindow(&window);
    QVERIFY(QTest::qWaitForWindowActive(&window));
}

} // namespace palvant::test
