#pragma once

#include "platform/widgets/desktop/ResizableWindow.h"
#include "platform/widgets/desktop/Snapping.h"

namespace palvant {

// The area in which the windows of a room stand. It knows which window is active, in which order the windows
// lie on each other, and whether the participant may change them.
class ResizableWindowsContainer : public QWidget {
    Q_OBJECT

public:
    explicit ResizableWindowsContainer(QWidget *parent = nullptr);
    ~ResizableWindowsContainer() override;

    // The container now owns the window.
    void add(ResizableWindow *window);
    // The caller now owns the window.
    void remove(ResizableWindow *window);
    void removeAllElements();
    // Stands behind the windows, in the largest place that they leave free. The container now owns it.
    void setBackdrop(QWidget *backdrop);

    const QList<ResizableWindow *> &resizebleWindows() const { return m_windows; }
    const QList<ResizableWindow *> &hiddenWindows() const { return m_hidden; } // in the order of hiding
    // The window that was added or pressed last.
    ResizableWindow *activeWindow() const { return m_active; }

    bool windowsChangeable() const { return m_changeable; }
    void setWindowsChangeable(bool changeable);

    // From the back to the front. Windows that are always on top lie in front of all others.
    const QList<ResizableWindow *> &inDepth() const { return m_depths; }
    int depthOf(const ResizableWindow *window) const { return int(m_depths.indexOf(window)); }
    bool isInFront(const ResizableWindow *window) const;
    void bringWindowToFront(ResizableWindow *window);
    void bringWindowToBack(ResizableWindow *window);
    void setWindowDepth(ResizableWindow *window, int depth);
    bool isIntersects(const ResizableWindow *window) const;

    SnapSettings snapping;

signals:
    void windowsChanged(); // a window was added, removed, hidden or shown again
    void activeWindowChanged(palvant::ResizableWindow *window);

protected:
    void resizeEvent(QResizeEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    friend class ResizableWindow;
    class SnapLinesManager;

    void setActiveWindow(ResizableWindow *window);
    void noteHidden(ResizableWindow *window, bool hidden);
    void placeBackdrop();
    void stack();
    void arrange();
    ResizableWindow *windowAround(QObject *widget) const;

    // Returns where the dragged window stands when the lines have pulled it, and shows the lines near it.
    QRect snap(const ResizableWindow *window, const QRect &wanted, Qt::Edges dragged);
    void clearSnapLines();

    QList<ResizableWindow *> m_windows, m_hidden, m_depths;
    ResizableWindow *m_active = nullptr;
    bool m_changeable = false;
    QWidget *m_backdrop = nullptr;
    CommitPass m_arrange{this, [this] { arrange(); }};
    SnapLinesManager *m_lines;
};

} // namespace palvant
