#pragma once

#include "platform/widgets/desktop/ResizableWindow.h"
#include "platform/widgets/desktop/Snapping.h"

namespace palvant {

// The area of a room's windows: which there are, which one is active, how they lie on each other, and whether
// the participant may change them.
class ResizableWindowsContainer : public QWidget {
    Q_OBJECT

public:
    explicit ResizableWindowsContainer(QWidget *parent = nullptr);
    ~ResizableWindowsContainer() override;

    // Takes the window over.
    void add(ResizableWindow *window);
    // Gives it back.
    void remove(ResizableWindow *window);
    void removeAllElements();

    const QList<ResizableWindow *> &resizebleWindows() const { return m_windows; }
    const QList<ResizableWindow *> &hiddenWindows() const { return m_hidden; } // in the order of hiding
    // The one that was added or pressed last.
    ResizableWindow *activeWindow() const { return m_active; }

    bool windowsChangeable() const { return m_changeable; }
    void setWindowsChangeable(bool changeable);

    // From the back to the front. Those that are always on top lie above the others.
    const QList<ResizableWindow *> &inDepth() const { return m_depths; }
    int depthOf(const ResizableWindow *window) const { return int(m_depths.indexOf(window)); }
    bool isInFront(const ResizableWindow *window) const;
    void bringWindowToFront(ResizableWindow *window);
    void bringWindowToBack(ResizableWindow *window);
    void setWindowDepth(ResizableWindow *window, int depth);
    bool isIntersects(const ResizableWindow *window) const;

    SnapSettings snapping;

signals:
    void windowsChanged(); // which there are, or which of them are hidden
    void activeWindowChanged(palvant::ResizableWindow *window);

protected:
    void resizeEvent(QResizeEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    friend class ResizableWindow;
    class SnapLinesManager;

    void setActiveWindow(ResizableWindow *window);
    void setHidden(ResizableWindow *window, bool hidden);
    void stack();
    ResizableWindow *windowAround(QObject *widget) const;

    // Where the dragged window may stand; the lines near it show until the end of the drag.
    QRect snap(const ResizableWindow *window, const QRect &wanted, Qt::Edges dragged);
    void clearSnapLines();

    QList<ResizableWindow *> m_windows, m_hidden, m_depths;
    ResizableWindow *m_active = nullptr;
    bool m_changeable = false;
    SnapLinesManager *m_lines;
};

} // namespace palvant
