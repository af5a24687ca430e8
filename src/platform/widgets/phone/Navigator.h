#pragma once

#include "platform/widgets/phone/View.h"
#include "platform/widgets/phone/ViewMenu.h"

#include <functional>

namespace palvant {

enum class SoftKeyboard { Activating, Activate, Deactivate };

// Shows the phone's views. They lie on top of each other, and only the last one is shown and active. The view
// fills the window, except for the soft keyboard.
class Navigator : public QWidget {
    Q_OBJECT

public:
    explicit Navigator(QWidget *parent = nullptr);

    // The navigator around this widget.
    static Navigator *of(const QWidget *widget);

    // The view now belongs to the navigator. The view below it stays as it is.
    void pushView(View *view);
    // The view is deleted once the current event is over.
    void popView();
    void popAll();
    View *activeView() const { return m_views.isEmpty() ? nullptr : m_views.last(); }
    const QList<View *> &views() const { return m_views; }

    // The menu slides in from below with the actions of the active view. The menu key opens it too, unless a
    // modal pop-up covers the view.
    bool isViewMenuOpen() const { return m_menu && m_menu->isOpen(); }
    void setViewMenuOpen(bool open);

    // Calls the function when the soft keyboard comes or goes: higher priorities first, and the active view
    // last. It ends when the listener is deleted.
    void listenToKeyboard(QObject *listener, std::function<void(SoftKeyboard)> call, int priority = 0);
    void stopListening(QObject *listener);

signals:
    void activeViewChanged(palvant::View *view);
    // The back key was pressed. If the view menu is open, the key closes it, and this isn't emitted. The
    // navigator itself never pops a view.
    void backPressed();

protected:
    void resizeEvent(QResizeEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    struct Listener {
        QPointer<QObject> object;
        std::function<void(SoftKeyboard)> call;
        int priority;
        quint64 number;
    };

    void changeView(QWidget *before);
    void place();
    void tellKeyboard(SoftKeyboard notice);
    bool isListening(quint64 number) const;

    QList<View *> m_views;
    QPointer<ViewMenu> m_menu;
    QList<Listener> m_listeners;
    quint64 m_lastNumber = 0;
    int m_keyDown = 0;
};

} // namespace palvant
