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

// How a window of the room stands in its container, in percent of that: a layout looks alike on every screen.
struct WindowState {
    double xPercent = 0;
    double yPercent = 0;
    double widthPercent = 0;
    double heightPercent = 0;
    bool maximize = false; // fills the container, and keeps its percentages for later
    bool hide = false;

    void update(double x, double y, double width, double height);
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

    WindowState state;
    // Shows what has been written into the state and the settings below, in the next pass.
    void apply() { m_commit.mark(); }

    bool changeable = true; // by the participant; the container's rule
    bool resizable = true;
    bool allowHide = true;
    bool allowMaximize = true;
    bool allowClose = true;
    bool hasButtons = true;       // for these three; the mouse and the keyboard can do without
    bool closeHides = false;      // for those that could not come back otherwise
    bool autoHideButtons = false; // unless the mouse or the keyboard is in the window
    bool alwaysOnTop = false;
    bool outOfLayout = false; // has a size of its own
    bool shownHere = false;   // on this screen alone: the participant can always hide it again

    void setContent(QWidget *content);
    void spreadContent(); // over the whole width, without the frame at both sides
    QWidget *content() const { return m_content; }
    void addToTitle(QWidget *widget);        // in its middle, if there is the room
    void addButton(QAbstractButton *button); // ahead of the others

    ResizableWindowsContainer *container() const { return m_container; }
    void bringToFront();
    // Tells of it, too.
    void thisToFront();
    void closeWindow();

    // Where it stands once all is at rest.
    QRect place() const;

signals:
    // By the participant, when a drag is over or the keys are let go: the percentages are other ones.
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
    struct Drag {
        Qt::Edges edges; // none: the whole window
        QPoint from;
        QRect place;
        WindowState before;
        bool hasBegun = false;
    };

    void showState();
    void settle(); // at once, where the container has changed its size
    void showButtons();
    void setWords();
    void placeTitleGroup();
    void checkBringToFront();
    void press();
    void takeKeyboard(Qt::FocusReason reason);

    std::optional<Qt::Edges> edgesAt(const QPoint &point) const;
    void dragTo(const QPointF &point);
    void endDrag();
    bool cancelDrag(); // false: there is none
    void letGo();
    void changePlace(QRect wanted, Qt::Edges edges);
    void tellPlace(const WindowState &before);
    void endKeys();
    void toggleMaximize();
    void toggleHide();

    ResizableWindowsContainer *m_container = nullptr;
    QWidget *const m_titleGroup;
    QSpacerItem *const m_distance; // to the buttons
    Label *const m_titleDisplay;
    QWidget *const m_buttonsGroup;
    ButtonWithIcon *m_hideButton;
    ButtonWithIcon *m_maximizeButton;
    ButtonWithIcon *m_closeButton;
    QWidget *m_content = nullptr;
    std::vector<Side *> m_sides; // of spread content

    std::optional<Drag> m_drag;
    std::optional<WindowState> m_beforeKeys;
    QTimer m_keysRest;
    PressCapture m_press{this};
    QVariantAnimation m_motion{this};
    std::optional<WindowState> m_shown;
    CommitPass m_commit{this, [this] { showState(); }};
    CommitPass m_hover{this, [this] { showButtons(); }};
};

} // namespace palvant
