#pragma once

#include <QWidget>

#include <functional>

namespace palvant {

// Lets a view apply several changes at once. Its setters only store a value and call mark(). In the next
// pass, the program calls the apply function of each marked view once, parents before children:
//
//     void setSelectedIndex(int index) { selectedIndex = index; commit.mark(); }
//     CommitPass commit{this, [this] { showSelected(); }};
//
// A view that is marked during a pass is applied in the same pass if its turn is still to come, otherwise in
// another one.
//
// Use it also for a control that appears when the mouse moves to its place. If the control were shown at
// once, while Qt still delivers that movement, it would never hear that the mouse has left it.
class CommitPass {
public:
    CommitPass(QWidget *view, std::function<void()> apply);
    ~CommitPass();
    Q_DISABLE_COPY_MOVE(CommitPass)

    void mark();
    bool isMarked() const { return m_marked; }

    // Applies all marked views now. For tests, and for code that has to measure a view.
    static void validateNow();

private:
    friend class Passes;

    QWidget *m_view;
    std::function<void()> m_apply;
    bool m_marked = false;
    int m_depth = 0;
    quint64 m_lastPass = 0;
};

// Calls the function once, one event after the view was made: by then the view is set up and its marks are
// applied. Children come before their parents. validateNow() doesn't make it come earlier. If the view was
// deleted by then, the function isn't called.
void whenCreated(QWidget *view, std::function<void()> complete);

} // namespace palvant
