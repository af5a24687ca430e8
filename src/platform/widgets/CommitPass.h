#pragma once

#include <QWidget>

#include <functional>

namespace palvant {

// What a view has to apply together. Its setters store a value and call mark(); the next pass of the
// program applies all of it once, parents before children:
//
//     void setSelectedIndex(int index) { selectedIndex = index; commit.mark(); }
//     CommitPass commit{this, [this] { showSelected(); }};
//
// A mark set during a pass is applied in the same pass while its view's turn is still to come, otherwise
// in one more.
//
// What appears beneath the mouse because the mouse has come takes this way too: shown at once, while Qt still
// delivers that movement, it would never hear that the mouse has left.
class CommitPass {
public:
    CommitPass(QWidget *view, std::function<void()> apply);
    ~CommitPass();
    Q_DISABLE_COPY_MOVE(CommitPass)

    void mark();
    bool isMarked() const { return m_marked; }

    // Applies everything that is marked at once: for tests, and for those who must measure.
    static void validateNow();

private:
    friend class Passes;

    QWidget *m_view;
    std::function<void()> m_apply;
    bool m_marked = false;
    int m_depth = 0;
    quint64 m_lastPass = 0;
};

// "Creation complete": calls back once, one event after the view's construction, when whoever made the
// view has set it up and its marks are applied. Children are complete before their parents. validateNow()
// does not bring it forward, and a view that has died by then is not called.
void whenCreated(QWidget *view, std::function<void()> complete);

} // namespace palvant
