#pragma once

#include "platform/widgets/CommitPass.h"
#include "platform/widgets/PressCapture.h"

#include <QTimer>
#include <QVariantAnimation>

#include <vector>

namespace palvant {

class ButtonWithIcon;
class Label;
class ResizableWindowsContainer;

// The place of a window in its container, in percent of the container's size. So a layout looks alike on
// every screen.
struct WindowState {
    double xPercent = 0;
    double yPercent = 0;
    double widthPercent = 0;
    double heightPercent = 0;
    bool maximize = false; // the window fills the container; the percentages stay for later
    bool hide = false;

    void update(double x, double y, double width, double height);
    bool isRightOf(const WindowState &other) const; // and touches it
    bool operator==(const WindowState &) const = default;
};

// A window that the participant moves, resizes, maximises, hides and closes within a
// `ResizableWindowsContainer`, with the mouse or, while the keyboard is on its frame, with the arrow keys
// (Shift: the size; Ctrl: pixel by pixel) and Enter.
//
//     window->state.hide = true;
//     window->apply();
class ResizableWindow : public QWidget {
    Q_OBJECT

public:
    explicit ResizableWindow(const QString &title = {});
    ~ResizableWindow() override;

    // What the participant moves or resizes gets into the state at the end, when the mouse or the keys are
    // released. Until then, others may change the state, and Escape returns to it.
    WindowState state;
    // Shows what has been written into the state and the settings below, in the next pass.
    void apply() { m_commit.mark(); }

    bool changeable = true; // whether the participant may change the window; the container sets this
    bool resizable = true;
    bool allowHide = true;
    bool allowMaximize = true;
    bool allowClose = true;
    bool hasButtons = true;       // for these three; a double click and Enter work without them, too
    bool closeHides = false;      // the window is hidden when it is closed, and can be shown again
    bool autoHideButtons = false; // the buttons show only while the mouse or the keyboard is in the window
    bool alwaysOnTop = false;
    bool outOfLayout = false; // the size comes from sizeHint(), not from the state
    bool shownHere = false;   // shown on this screen only: the participant can always hide it again

    void setContent(QWidget *content);
    void spreadContent(); // the content takes the whole width, also below the sides of the frame
    QWidget *content() const { return m_content; }
    void addToTitle(QWidget *widget);        // in the middle of the title, if there is room
    void addButton(QAbstractButton *button); // to the left of the other buttons

    ResizableWindowsContainer *container() const { return m_container; }
    void bringToFront();
    // Also emits depthChanged().
    void thisToFront();
    void closeWindow();

    // Where the window stands when its animation is over.
    QRect place() const;

signals:
    // The participant has moved or resized the window, and has released the mouse or the keys.
    void placeChanged();
    void hideChanged();
    void maximizeChanged();
    void depthChanged();
    void buttonsShown(bool shown);
    void removed();

protected:
    bool event(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void keyReleaseEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    friend class ResizableWindowsContainer;

    class Side;
    // What the participant does with the mouse or the keys. Meanwhile, only they move the window.
    struct Change {
        Qt::Edges edges; // no edges: the whole window is moved
        bool wasMaximized = false;
        QPoint from = {};      // where the mouse was pressed
        QRect place = {};      // where the window stood when the mouse began to move it
        bool hasBegun = false; // a press of the mouse alone changes nothing
    };

    void showState();
    QRect fitted(QRect place) const;
    void moveToPlace();
    void settle(); // takes its place without an animation
    void showButtons();
    void setWords();
    void placeTitleGroup();
    void checkBringToFront();
    void press();
    void takeKeyboard(Qt::FocusReason reason);

    std::optional<Qt::Edges> edgesAt(const QPoint &point) const;
    bool isChanging() const { return m_change && m_change->hasBegun; }
    void dragTo(const QPointF &point);
    QRect limited(QRect wanted, Qt::Edges edges) const;
    WindowState changedState() const;
    bool isTaken() const;
    void endChange();
    void endKeys();
    void letGo();
    bool cancelDrag(); // returns false if there is no drag
    void toggleMaximize();
    void toggleHide();

    ResizableWindowsContainer *m_container = nullptr;
    QWidget *const m_titleGroup;
    QSpacerItem *const m_distance; // between m_titleGroup and the buttons
    Label *const m_titleDisplay;
    QWidget *const m_buttonsGroup;
    ButtonWithIcon *m_hideButton;
    ButtonWithIcon *m_maximizeButton;
    ButtonWithIcon *m_closeButton;
    QWidget *m_content = nullptr;
    std::vector<Side *> m_sides; // empty before spreadContent()

    std::optional<Change> m_change;
    QTimer m_keysRest;
    PressCapture m_press{this};
    QVariantAnimation m_motion{this};
    CommitPass m_commit{this, [this] { showState(); }};
    CommitPass m_hover{this, [this] { showButtons(); }};
};

} // namespace palvant
