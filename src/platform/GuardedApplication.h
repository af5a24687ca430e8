#pragma once

#include <QApplication>
#include <QThread>

#include <functional>

namespace palvant {

// The program on Qt's event loop, which stands no exception. What the handlers of an event let out goes to
// the catcher, and the next event follows. Without one it ends the program.
class GuardedApplication final : public QApplication {
public:
    using QApplication::QApplication;

    // Runs while the exception is being handled: `throw;` throws it again.
    static inline std::function<void()> catcher;

    bool notify(QObject *receiver, QEvent *event) override {
        try {
            return QApplication::notify(receiver, event);
        } catch (...) {
            if (!catcher || QThread::currentThread() != thread())
                throw;
            catcher();
            return false;
        }
    }
};

} // namespace palvant
