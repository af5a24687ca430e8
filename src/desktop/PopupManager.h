#pragma once

#include <QObject>

#include <deque>

namespace palvant {
class PopUp;
}

namespace palvant::desktop {

// Opens and closes the room's dialogs one after another, in the order of the calls: a dialog has closed
// before the next one opens. If an operation fails, a message box says so, and the next one follows.
class PopupManager final : public QObject {
    Q_OBJECT

public:
    // The manager of the main window.
    static PopupManager &getInstance();

    PopupManager();
    ~PopupManager() override;

    // The dialog is made when its turn comes.
    void showView(std::function<PopUp *()> make, bool modal = false);
    void hideView(PopUp *view);

signals:
    void operationStackIsEmpty();

private:
    struct ContentOperation {
        QString name;
        std::function<void()> execute;
        double rest; // milliseconds until the next one
    };

    void processContentOperation(ContentOperation operation);
    void handleNextContentOperation();
    void roomLeft() { m_operationsQueue.clear(); }

    std::deque<ContentOperation> m_operationsQueue;
    bool m_isRunning = false;
};

} // namespace palvant::desktop
