#include "platform/widgets/desktop/ResizableWindowsContainer.h"

#include "platform/widgets/Theme.h"

namespace palvant {

// Draws the lines that pull a dragged window, above all windows.
class ResizableWindowsContainer::SnapLinesManager : public QWidget {
public:
    explicit SnapLinesManager(QWidget *parent) : QWidget(parent) {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        hide();
    }

    void setLines(const QList<SnapLine> &lines, int thickness) {
        m_lines = lines;
        m_thickness = thickness;
        setVisible(!lines.isEmpty());
        update();
    }

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        for (const SnapLine &line : m_lines) {
            const bool isFlat = line.orientation == Qt::Horizontal;
            const int at = std::clamp(line.drawPosition, 0, (isFlat ? height() : width()) - m_thickness);
            painter.fillRect(isFlat ? QRect(0, at, width(), m_thickness)
                                    : QRect(at, 0, m_thickness, height()),
                             theme::accent);
        }
    }

private:
    QList<SnapLine> m_lines;
    int m_thickness = 1;
};

ResizableWindowsContainer::ResizableWindowsContainer(QWidget *parent)
    : QWidget(parent), m_lines(new SnapLinesManager(this)) {
    qApp->installEventFilter(this);
}

ResizableWindowsContainer::~ResizableWindowsContainer() {
    for (ResizableWindow *window : m_windows) {
        window->letGo();
        window->m_container = nullptr;
    }
}

// --- Which windows there are

void ResizableWindowsContainer::add(ResizableWindow *window) {
    window->setParent(this);
    window->m_container = this;
    window->changeable = m_changeable;
    m_windows << window;
    m_depths << window;
    stack();
    setActiveWindow(window);
    emit windowsChanged();
    window->apply();
}

void ResizableWindowsContainer::remove(ResizableWindow *window) {
    if (!m_windows.removeOne(window))
        return;
    window->letGo();
    m_hidden.removeOne(window);
    m_depths.removeOne(window);
    if (m_active == window)
        setActiveWindow(nullptr);
    window->m_container = nullptr;
    window->hide();
    window->setParent(nullptr);
    m_arrange.mark();
    emit windowsChanged();
}

void ResizableWindowsContainer::removeAllElements() {
    for (ResizableWindow *window : QList(m_windows)) {
        remove(window);
        window->deleteLater();
    }
}

void ResizableWindowsContainer::noteHidden(ResizableWindow *window, bool hidden) {
    if (m_hidden.contains(window) == hidden)
        return;
    if (hidden)
        m_hidden << window;
    else
        m_hidden.removeOne(window);
    emit windowsChanged();
}

void ResizableWindowsContainer::setActiveWindow(ResizableWindow *window) {
    ResizableWindow *const before = std::exchange(m_active, window);
    if (before == window)
        return;
    for (ResizableWindow *one : {before, window}) {
        if (one)
            one->apply();
    }
    emit activeWindowChanged(window);
}

void ResizableWindowsContainer::setWindowsChangeable(bool changeable) {
    m_changeable = changeable;
    for (ResizableWindow *window : m_windows) {
        window->changeable = changeable;
        window->apply();
    }
}

void ResizableWindowsContainer::resizeEvent(QResizeEvent *) {
    m_lines->resize(size());
    for (ResizableWindow *window : m_windows)
        window->settle();
    placeBackdrop();
}

// One window has changed, and its neighbours depend on it.
void ResizableWindowsContainer::arrange() {
    for (ResizableWindow *window : m_windows)
        window->moveToPlace();
    placeBackdrop();
}

void ResizableWindowsContainer::setBackdrop(QWidget *backdrop) {
    m_backdrop = backdrop;
    backdrop->setParent(this);
    backdrop->lower();
    m_arrange.mark();
}

void ResizableWindowsContainer::placeBackdrop() {
    if (!m_backdrop)
        return;
    QRegion free(rect());
    for (const ResizableWindow *window : m_windows) {
        if (!window->state.hide)
            free -= window->place();
    }
    QRect largest;
    for (const QRect &place : free) {
        if (place.width() * place.height() > largest.width() * largest.height())
            largest = place;
    }
    const QSize least = m_backdrop->minimumSizeHint();
    const bool fits = largest.width() >= least.width() && largest.height() >= least.height();
    m_backdrop->setGeometry(fits ? largest : QRect());
}

// --- The order of the windows

void ResizableWindowsContainer::stack() {
    std::ranges::stable_partition(m_depths, [](ResizableWindow *window) { return !window->alwaysOnTop; });
    for (ResizableWindow *window : m_depths)
        window->raise();
    m_lines->raise();
}

bool ResizableWindowsContainer::isInFront(const ResizableWindow *window) const {
    const auto front = std::find_if(m_depths.rbegin(), m_depths.rend(), [=](ResizableWindow *other) {
        return other->alwaysOnTop == window->alwaysOnTop;
    });
    return front != m_depths.rend() && *front == window;
}

void ResizableWindowsContainer::bringWindowToFront(ResizableWindow *window) {
    setWindowDepth(window, int(m_depths.size()) - 1);
    // Somebody else changes a window while the participant drags another one.
    if (m_active && m_active != window && m_active->isChanging())
        setWindowDepth(m_active, int(m_depths.size()) - 1);
}

void ResizableWindowsContainer::bringWindowToBack(ResizableWindow *window) {
    setWindowDepth(window, 0);
}

void ResizableWindowsContainer::setWindowDepth(ResizableWindow *window, int depth) {
    const int now = depthOf(window);
    if (now < 0 || depth < 0 || depth >= m_depths.size() || depth == now)
        return;
    m_depths.move(now, depth);
    stack();
}

bool ResizableWindowsContainer::isIntersects(const ResizableWindow *window) const {
    return std::ranges::any_of(m_windows, [=](const ResizableWindow *other) {
        return other != window && !other->alwaysOnTop && other->geometry().intersects(window->geometry());
    });
}

// --- What the participant does

ResizableWindow *ResizableWindowsContainer::windowAround(QObject *object) const {
    auto *widget = qobject_cast<QWidget *>(object);
    while (widget && widget->parentWidget() != this)
        widget = widget->parentWidget();
    auto *window = qobject_cast<ResizableWindow *>(widget);
    return m_windows.contains(window) ? window : nullptr;
}

// Sees the events of all widgets. So a window learns of a press on anything inside it, and of the keyboard
// that comes or goes. Escape cancels a drag.
bool ResizableWindowsContainer::eventFilter(QObject *object, QEvent *event) {
    if (event->type() == QEvent::KeyPress)
        return static_cast<QKeyEvent *>(event)->key() == Qt::Key_Escape && m_active && m_active->cancelDrag();
    const bool isPress = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin;
    const bool isLeft = event->type() == QEvent::FocusOut;
    if (!isPress && !isLeft && event->type() != QEvent::FocusIn)
        return false;
    if (ResizableWindow *window = windowAround(object)) {
        if (isPress)
            window->press();
        else if (isLeft)
            window->m_hover.mark();
        else
            window->takeKeyboard(static_cast<QFocusEvent *>(event)->reason());
    }
    return false;
}

QRect ResizableWindowsContainer::snap(const ResizableWindow *window, const QRect &wanted, Qt::Edges dragged) {
    if (!snapping.snapToConteiner && !snapping.snapToContent)
        return wanted;
    QList<QRect> others;
    for (const ResizableWindow *other : m_windows) {
        if (other != window && !other->state.hide)
            others << other->geometry();
    }
    const QList<SnapLine> lines = snapLines(snapping, dragged, size(), others);
    const QRect place = snapped(wanted, dragged, lines, snapping.snapSize);
    QList<SnapLine> shown;
    std::ranges::copy_if(lines, std::back_inserter(shown), [&](const SnapLine &line) {
        return line.visible && isNear(line, place, snapping.snapViewSize);
    });
    m_lines->setLines(shown, snapping.snapLineThickness);
    return place;
}

void ResizableWindowsContainer::clearSnapLines() {
    m_lines->setLines({}, 1);
}

} // namespace palvant
