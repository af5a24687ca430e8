#pragma once

#include "platform/widgets/phone/View.h"
#include "platform/widgets/phone/ViewMenu.h"

#include <functional>

namespace palvant {

enum class SoftKeyboard { Activating, Activate, Deactivate };

// The views of the phone, one on another; the last one is active and shown. They have all of the window that
// the soft keyboard leaves them.
class Navigator : public QWidget {
    Q_OBJECT

public:
    explicit Navigator(QWidget *parent = nullptr);

    // The one that the widget lies in.
    static Navigator *of(const QWidget *widget);

    // Takes the view over. The one beneath is kept as it is.
    void pushView(View *view);
    // A view that has been popped dies when the event that popped it is over.
    void popView();
    void popAll();
    View *activeView() const { return m_views.isEmpty() ? nullptr : m_views.last(); }
    const QList<View *> &views() const { return m_views; }

    // The menu slides in from below with the actions of the active view. The menu key opens it too, unless a
    // modal pop-up covers the view.
    bool isViewMenuOpen() const { return m_menu && m_menu->isOpen(); }
    void setViewMenuOpen(bool open);

    // Higher priorities hear the keyboard first, the active view after all of them. Ends with the listener.
    void listenToKeyboard(QObject *listener, std::function<void(SoftKeyboard)> call, int priority = 0);
    void stopListening(QObject *listener);

signals:
    void activeViewChanged(palvant::View *view);
    // The back key closes an open view menu. It pops nothing by itself: all else is up to the receiver.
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
