#pragma once

#include "platform/widgets/View.h"

#include <functional>

namespace palvant {

class ViewMenu;

enum class SoftKeyboard { Activating, Activate, Deactivate };

// The views of the phone, one on another; the last one is active and shown. It stands over the whole window
// and gives up what the soft keyboard covers.
class Navigator : public QWidget {
    Q_OBJECT

public:
    explicit Navigator(QWidget *parent = nullptr);
    ~Navigator() override;

    // The one that the widget lies in.
    static Navigator *of(const QWidget *widget);

    // Takes the view over. The one beneath stays as it is.
    void pushView(View *view);
    // A view that has been popped dies when the event that popped it is over.
    void popView();
    void popAll();
    View *activeView() const;
    const QList<View *> &views() const { return m_views; }

    // The menu slides in from below with the actions of the active view.
    bool isViewMenuOpen() const;
    void setViewMenuOpen(bool open);

    // Higher priorities hear the keyboard first, the views after all others. Ends with the listener.
    void listenToKeyboard(QObject *listener, std::function<void(SoftKeyboard)> call, int priority = 0);
    void stopListening(QObject *listener);

signals:
    void activeViewChanged(palvant::View *view);
    // The back key pops nothing by itself.
    void backPressed();
};

} // namespace palvant
