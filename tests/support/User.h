#pragma once

#include "support/Input.h"

#include <QAccessible>
#include <QLineEdit>

namespace palvant::test {

// A person at the screen. This person finds controls as a screen reader does, so not those that a box covers.
class User {
public:
    explicit User(QWidget &window) : m_window(window) {}

    QStringList texts() const {
        QStringList found;
        visit(&m_window, [&](QAccessibleInterface &item) {
            for (const auto kind : {QAccessible::Name, QAccessible::Description, QAccessible::Value})
                found << item.text(kind);
            return false;
        });
        found.removeAll({});
        return found;
    }
    bool sees(const QString &text) const { return !texts().filter(text).isEmpty(); }

    // The control with this text.
    QWidget *find(const QString &text) const {
        QWidget *found = nullptr;
        visit(&m_window, [&](QAccessibleInterface &item) {
            auto *widget = qobject_cast<QWidget *>(item.object());
            if (widget && widget->focusPolicy() != Qt::NoFocus && item.text(QAccessible::Name) == text)
                found = widget;
            return found != nullptr;
        });
        return found;
    }

    // These functions wait until the control is there and can be reached: a menu may still be sliding in, and
    // a button may not have its place yet.
    bool press(const QString &text) {
        const auto canPress = [&] {
            const QWidget *control = find(text);
            return control && control->isEnabled() && isReached(control);
        };
        if (!waitFor(canPress))
            return false;
        tap(find(text));
        return true;
    }
    bool enter(const QString &text, const QString &value) {
        if (!press(text))
            return false;
        QTest::keySequence(m_window.windowHandle(), QKeySequence::SelectAll);
        return type(value);
    }
    // Types into the field that has the focus.
    bool type(const QString &value) {
        const auto hasLine = [] { return qobject_cast<QLineEdit *>(QApplication::focusWidget()) != nullptr; };
        if (!waitFor(hasLine))
            return false;
        for (const QChar letter : value)
            QTest::sendKeyEvent(QTest::Click, m_window.windowHandle(), Qt::Key_unknown, letter, {});
        return true;
    }

private:
    static bool visit(QObject *object, const std::function<bool(QAccessibleInterface &)> &found) {
        QAccessibleInterface *item = QAccessible::queryAccessibleInterface(object);
        if (!item || item->state().invisible)
            return false;
        if (found(*item))
            return true;
        for (int i = 0; i < item->childCount(); ++i) {
            QAccessibleInterface *child = item->child(i);
            if (child && child->object() && child->object() != object && visit(child->object(), found))
                return true;
        }
        return false;
    }

    QWidget &m_window;
};

} // namespace palvant::test
