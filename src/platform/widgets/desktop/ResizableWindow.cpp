#include "platform/widgets/desktop/ResizableWindow.h"

#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/Words.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

namespace palvant {

static constexpr int smallest = 200;
static constexpr int border = 8;  // how thick the edges are that can be dragged
static constexpr int corner = 28; // how much of an edge belongs to the corner, at each end
static constexpr int jerk = 3;    // a movement of so many pixels is not a drag yet
static constexpr int keyStep = 20;
static constexpr int motion = 300;
static constexpr int keysRest = 250; // while a key is held, the system may report a release at each repeat

static int titleHeight() {
    return dp(theme::touch) - dp(border);
}

void WindowState::update(double x, double y, double width, double height) {
    xPercent = x;
    yPercent = y;
    widthPercent = width;
    heightPercent = height;
}

bool WindowState::isRightOf(const WindowState &other) const {
    return std::abs(other.xPercent + other.widthPercent - xPercent) < 0.5 &&
           yPercent < other.yPercent + other.heightPercent && other.yPercent < yPercent + heightPercent;
}

// A layout comes from other participants: any number may be in it.
static int pixels(double percent, int whole) {
    return std::isnan(percent) ? 0 : qRound(std::clamp(percent, -100., 200.) * whole / 100);
}

// Both edges are rounded, so that no gap shows between neighbours.
static QRect placeIn(const QSize &room, const WindowState &state) {
    return {QPoint(pixels(state.xPercent, room.width()), pixels(state.yPercent, room.height())),
            QPoint(pixels(state.xPercent + state.widthPercent, room.width()) - 1,
                   pixels(state.yPercent + state.heightPercent, room.height()) - 1)};
}

ResizableWindow::ResizableWindow(const QString &title)
    : m_titleGroup(new QWidget), m_distance(new QSpacerItem(0, 0, QSizePolicy::Maximum)),
      m_titleDisplay(new Label("strong")), m_buttonsGroup(new QWidget),
      m_hideButton(new ButtonWithIcon("minus", {}, nullptr, "windowButton")),
      m_maximizeButton(new ButtonWithIcon("window_maximize", {}, nullptr, "windowButton")),
      m_closeButton(new ButtonWithIcon("close", {}, nullptr, "windowButton")) {
    setMinimumSize(dp(smallest), dp(smallest));
    setFocusPolicy(Qt::TabFocus);
    setMouseTracking(true);
    setCursor(Qt::ArrowCursor);

    for (QWidget *group : {m_titleGroup, m_buttonsGroup}) {
        auto *row = new QHBoxLayout(group);
        row->setContentsMargins(0, 0, 0, 0);
        row->setSpacing(0);
        group->setCursor(Qt::ArrowCursor); // otherwise it shows the cursor of the window's edges
    }
    for (QWidget *button : {m_hideButton, m_maximizeButton, m_closeButton})
        m_buttonsGroup->layout()->addWidget(button);

    auto *top = new QHBoxLayout;
    top->setContentsMargins(dp(theme::gap), 0, 0, 0);
    top->setSpacing(0);
    top->addWidget(m_titleDisplay, 1);
    top->addWidget(m_titleGroup);
    top->addSpacerItem(m_distance);
    top->addWidget(m_buttonsGroup);
    top->addStrut(titleHeight());
    m_titleDisplay->setAttribute(Qt::WA_TransparentForMouseEvents);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(dp(border), dp(border) / 2, dp(border), dp(border));
    column->setSpacing(dp(border) / 2);
    column->addLayout(top);
    column->addStretch(0);

    connect(m_hideButton, &QAbstractButton::clicked, this, &ResizableWindow::toggleHide);
    connect(m_maximizeButton, &QAbstractButton::clicked, this, &ResizableWindow::toggleMaximize);
    connect(m_closeButton, &QAbstractButton::clicked, this, &ResizableWindow::closeWindow);
    connect(&m_press, &PressCapture::moved, this, &ResizableWindow::dragTo);
    connect(&m_press, &PressCapture::released, this, &ResizableWindow::endChange);
    connect(&m_press, &PressCapture::lost, this, &ResizableWindow::endChange);
    m_keysRest.setSingleShot(true);
    m_keysRest.setInterval(keysRest);
    connect(&m_keysRest, &QTimer::timeout, this, &ResizableWindow::endKeys);
    m_motion.setDuration(motion);
    m_motion.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_motion, &QVariantAnimation::valueChanged, this,
            [this](const QVariant &place) { setGeometry(place.toRect()); });
    setWindowTitle(title);
    setWords();
}

ResizableWindow::~ResizableWindow() {
    if (m_container)
        m_container->remove(this);
}

void ResizableWindow::setWords() {
    m_hideButton->setTip(word("hideWindow"));
    m_maximizeButton->setTip(word(state.maximize ? "restoreWindow" : "maximizeWindow"));
    m_closeButton->setTip(word(closeHides ? "hideWindow" : "closeWindow"));
    setAccessibleDescription(word("windowKeys"));
}

void ResizableWindow::setContent(QWidget *content) {
    delete std::exchange(m_content, content);
    auto *column = static_cast<QVBoxLayout *>(layout());
    delete column->takeAt(1);
    column->addWidget(content, 1);
    content->setCursor(Qt::ArrowCursor);
}

// The left or right side of the frame, which lies over the content. The window gets its mouse events.
class ResizableWindow::Side final : public QWidget {
public:
    Side(QWidget *window, Qt::Alignment alignment) : QWidget(window), m_alignment(alignment) {
        setMouseTracking(true);
    }
    void placeOver(const QWidget &content) {
        setGeometry(QStyle::alignedRect(Qt::LeftToRight, m_alignment, {dp(border), content.height()},
                                        content.geometry()));
    }

protected:
    void paintEvent(QPaintEvent *) override {
        const QSize line(dp(theme::line), height());
        QPainter(this).fillRect(QStyle::alignedRect(Qt::LeftToRight, m_alignment, line, rect()),
                                theme::pressed);
    }

private:
    const Qt::Alignment m_alignment;
};

void ResizableWindow::spreadContent() {
    layout()->setContentsMargins(0, dp(border) / 2, 0, dp(border));
    layout()->itemAt(0)->layout()->setContentsMargins(dp(border) + dp(theme::gap), 0, dp(border), 0);
    m_sides = {new Side(this, Qt::AlignLeft), new Side(this, Qt::AlignRight)};
}

// No widget is higher than the title, so that the content doesn't move when a widget appears there.
void ResizableWindow::addToTitle(QWidget *widget) {
    widget->setMaximumHeight(titleHeight());
    m_titleGroup->layout()->addWidget(widget);
}

void ResizableWindow::addButton(QAbstractButton *button) {
    button->setMaximumHeight(titleHeight());
    connect(button, &QAbstractButton::toggled, this, [this] { m_hover.mark(); });
    static_cast<QHBoxLayout *>(m_buttonsGroup->layout())->insertWidget(0, button);
}

// Puts the widgets of the title into the middle of the window, or as near to it as the title's text and the
// buttons allow.
void ResizableWindow::placeTitleGroup() {
    if (m_titleGroup->layout()->isEmpty())
        return;
    const int needed = m_titleGroup->sizeHint().width();
    const int end =
        width() - dp(border) - (m_buttonsGroup->isHidden() ? 0 : m_buttonsGroup->sizeHint().width());
    const int free = end - needed - dp(border) - dp(theme::gap) - m_titleDisplay->sizeHint().width();
    const int distance = std::clamp(end - (width() + needed) / 2, 0, std::max(0, free));
    if (distance == m_distance->sizeHint().width())
        return;
    m_distance->changeSize(distance, 0, QSizePolicy::Maximum);
    layout()->invalidate();
    layout()->activate();
}

// --- The state on the screen

QRect ResizableWindow::place() const {
    if (state.maximize)
        return m_container->rect();
    QRect place = placeIn(m_container->size(), state);
    // In a small room, the window to the left can need more than its part. This one makes way for it.
    for (const ResizableWindow *other : m_container->resizebleWindows()) {
        if (outOfLayout || other->outOfLayout || other->state.hide || !state.isRightOf(other->state))
            continue;
        const QRect usual = placeIn(m_container->size(), other->state);
        if (const int end = other->fitted(usual).right(); end > usual.right())
            place.setLeft(std::max(place.left(), end + 1));
    }
    return fitted(place);
}

// The same place, but not smaller than the window can be, and within the container.
QRect ResizableWindow::fitted(QRect place) const {
    const QSize room = m_container->size();
    const QSize wanted = outOfLayout ? sizeHint() : place.size();
    place.setSize(wanted.expandedTo(minimumSize()).expandedTo(minimumSizeHint()).boundedTo(room));
    place.moveLeft(std::clamp(place.left(), 0, room.width() - place.width()));
    place.moveTop(std::clamp(place.top(), 0, room.height() - place.height()));
    return place;
}

void ResizableWindow::showState() {
    if (!m_container)
        return;
    if (m_change && isTaken())
        letGo();
    m_hideButton->setVisible(hasButtons && changeable && allowHide && !(allowClose && closeHides));
    m_maximizeButton->setVisible(hasButtons && changeable && allowMaximize);
    m_maximizeButton->setPicture(state.maximize ? "window_restore" : "window_maximize");
    m_closeButton->setVisible(shownHere || (hasButtons && changeable && allowClose));
    m_titleDisplay->setColor(m_container->activeWindow() == this ? theme::text : theme::textMuted);
    setWords();
    showButtons();

    const bool appears = isHidden();
    setVisible(!state.hide);
    m_container->noteHidden(this, state.hide);
    if (appears || state.hide) {
        m_motion.stop();
        settle();
    }
    m_container->m_arrange.mark();
}

void ResizableWindow::moveToPlace() {
    const QRect target = place();
    const bool isMoving = m_motion.state() == QVariantAnimation::Running;
    if (isChanging() || target == (isMoving ? m_motion.endValue().toRect() : geometry()))
        return;
    m_motion.stop();
    m_motion.setStartValue(geometry());
    m_motion.setEndValue(target);
    m_motion.start();
}

void ResizableWindow::settle() {
    if (m_motion.state() == QVariantAnimation::Running)
        m_motion.setEndValue(place());
    else
        setGeometry(isChanging() ? fitted(geometry()) : place());
}

void ResizableWindow::showButtons() {
    const QWidget *const focus = QApplication::focusWidget();
    const bool hasMenuOpen =
        std::ranges::any_of(m_buttonsGroup->findChildren<QAbstractButton *>(), &QAbstractButton::isChecked);
    const bool shown =
        !autoHideButtons || m_change || hasMenuOpen || underMouse() || focus == this || isAncestorOf(focus);
    if (m_buttonsGroup->isHidden() != shown)
        return;
    m_buttonsGroup->setVisible(shown);
    // Laid out at once, so that a control in the title doesn't move while it is being pressed.
    placeTitleGroup();
    layout()->activate();
    emit buttonsShown(shown);
}

void ResizableWindow::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    paintPanel(painter, rect(), theme::surface, theme::radius, theme::pressed);
    painter.save();
    painter.setClipRect(0, 0, width(), dp(theme::touch));
    paintPanel(painter, rect(), theme::raised, theme::radius, theme::pressed);
    painter.restore();
    QStyleOption option;
    option.initFrom(this);
    if (showsKeyboardFocus(option))
        paintFocus(painter, rect(), theme::radius);
}

bool ResizableWindow::event(QEvent *event) {
    switch (event->type()) {
    case QEvent::WindowTitleChange:
        m_titleDisplay->setText(windowTitle());
        setAccessibleName(windowTitle());
        break;
    case QEvent::LanguageChange:
        setWords();
        break;
    case QEvent::LayoutRequest:
        placeTitleGroup();
        if (outOfLayout)
            apply();
        break;
    case QEvent::Resize:
        placeTitleGroup();
        for (Side *side : m_sides)
            side->placeOver(*m_content);
        break;
    case QEvent::FocusOut:
        endKeys();
        break;
    default:
        break;
    }
    return QWidget::event(event);
}

// --- The order of the windows

void ResizableWindow::bringToFront() {
    if (m_container)
        m_container->bringWindowToFront(this);
}

void ResizableWindow::thisToFront() {
    bringToFront();
    emit depthChanged();
}

void ResizableWindow::checkBringToFront() {
    if (changeable && !m_container->isInFront(this) && m_container->isIntersects(this))
        thisToFront();
}

void ResizableWindow::press() {
    checkBringToFront();
    m_container->setActiveWindow(this);
}

// A window that the participant reaches by Tab comes to the front.
void ResizableWindow::takeKeyboard(Qt::FocusReason reason) {
    if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason)
        bringToFront();
    showButtons();
}

// --- The participant changes the window

std::optional<Qt::Edges> ResizableWindow::edgesAt(const QPoint &point) const {
    const auto near = [](int distance, int reach) { return distance < dp(reach); };
    const int left = point.x(), right = width() - 1 - left, top = point.y(), bottom = height() - 1 - top;
    const bool onEdge = std::min({left, right, top, bottom}) < dp(border);
    Qt::Edges edges;
    if (onEdge && resizable && !outOfLayout) {
        // Along an edge, its ends belong to the corners.
        const bool upright = std::min(left, right) < dp(border);
        const bool flat = std::min(top, bottom) < dp(border);
        edges.setFlag(Qt::LeftEdge, near(left, flat ? corner : border));
        edges.setFlag(Qt::RightEdge, near(right, flat ? corner : border));
        edges.setFlag(Qt::TopEdge, near(top, upright ? corner : border));
        edges.setFlag(Qt::BottomEdge, near(bottom, upright ? corner : border));
    }
    if (edges || top < dp(theme::touch))
        return edges;
    return {};
}

void ResizableWindow::mousePressEvent(QMouseEvent *event) {
    const auto edges = edgesAt(event->position().toPoint());
    if (!changeable || !edges || event->button() != Qt::LeftButton || (state.maximize && !*edges))
        return;
    endKeys();
    m_change = Change{*edges, state.maximize, event->globalPosition().toPoint()};
    m_press.start();
}

void ResizableWindow::mouseMoveEvent(QMouseEvent *event) {
    if (event->buttons())
        return;
    const Qt::Edges edges =
        changeable ? edgesAt(event->position().toPoint()).value_or(Qt::Edges()) : Qt::Edges();
    const bool across = edges & (Qt::LeftEdge | Qt::RightEdge), down = edges & (Qt::TopEdge | Qt::BottomEdge);
    const bool falls = edges == (Qt::LeftEdge | Qt::TopEdge) || edges == (Qt::RightEdge | Qt::BottomEdge);
    setCursor(across && down ? (falls ? Qt::SizeFDiagCursor : Qt::SizeBDiagCursor)
              : across       ? Qt::SizeHorCursor
              : down         ? Qt::SizeVerCursor
                             : Qt::ArrowCursor);
}

// Where a window stands when its edges are moved; no edges: when all of it is moved.
static QRect moved(const QRect &place, Qt::Edges edges, const QPoint &by) {
    const auto across = [&](Qt::Edge edge) { return !edges || edges & edge ? by.x() : 0; };
    const auto down = [&](Qt::Edge edge) { return !edges || edges & edge ? by.y() : 0; };
    return place.adjusted(across(Qt::LeftEdge), down(Qt::TopEdge), across(Qt::RightEdge),
                          down(Qt::BottomEdge));
}

void ResizableWindow::dragTo(const QPointF &point) {
    const QPoint by = point.toPoint() - m_change->from;
    if (!m_change->hasBegun && by.manhattanLength() <= jerk)
        return;
    if (!std::exchange(m_change->hasBegun, true)) {
        m_motion.stop();
        m_change->place = geometry();
    }
    const Qt::Edges edges = m_change->edges;
    setGeometry(limited(m_container->snap(this, moved(m_change->place, edges, by), edges), edges));
    checkBringToFront();
}

// The wanted place, but within the container, and not smaller than the window can be.
QRect ResizableWindow::limited(QRect wanted, Qt::Edges edges) const {
    if (!edges)
        return fitted(wanted);
    const QSize least = minimumSize().expandedTo(minimumSizeHint()).boundedTo(m_container->size());
    if (edges & Qt::LeftEdge)
        wanted.setLeft(std::min(wanted.left(), wanted.right() + 1 - least.width()));
    if (edges & Qt::TopEdge)
        wanted.setTop(std::min(wanted.top(), wanted.bottom() + 1 - least.height()));
    if (edges & Qt::RightEdge)
        wanted.setWidth(std::max(wanted.width(), least.width()));
    if (edges & Qt::BottomEdge)
        wanted.setHeight(std::max(wanted.height(), least.height()));
    return wanted & m_container->rect();
}

// The state with what the participant has changed on this screen.
WindowState ResizableWindow::changedState() const {
    const Qt::Edges edges = m_change->edges;
    const QRect now = geometry();
    const QSize room = m_container->size();
    const auto across = [&](int pixels) { return pixels * 100. / room.width(); };
    const auto down = [&](int pixels) { return pixels * 100. / room.height(); };
    WindowState next = state;
    if (std::exchange(next.maximize, false))
        next.update(0, 0, 100, 100);
    if (!edges || edges & Qt::LeftEdge)
        next.xPercent = across(now.left());
    if (!edges || edges & Qt::TopEdge)
        next.yPercent = down(now.top());
    // place() may have let it begin later than its percentages say, and so made it narrower.
    if (edges & (Qt::LeftEdge | Qt::RightEdge))
        next.widthPercent =
            across(now.right() + 1 - std::clamp(pixels(next.xPercent, room.width()), 0, now.left()));
    else if (!edges && place().width() + 1 < pixels(state.widthPercent, room.width()))
        next.widthPercent = across(place().width());
    if (edges & (Qt::TopEdge | Qt::BottomEdge))
        next.heightPercent = down(now.height());
    return next;
}

// Whether others have taken the window out of the participant's hand.
bool ResizableWindow::isTaken() const {
    return !changeable || state.hide || state.maximize != m_change->wasMaximized;
}

// The participant has released the mouse or the keys.
void ResizableWindow::endChange() {
    if (!m_change)
        return;
    const WindowState before = state;
    if (isChanging() && !isTaken())
        state = changedState();
    letGo();
    apply(); // also if only others have changed the window meanwhile
    if (state != before)
        emit placeChanged();
}

void ResizableWindow::endKeys() {
    if (!m_press.isActive())
        endChange();
}

// Ends a change without a signal. The window returns to its state in the next pass.
void ResizableWindow::letGo() {
    m_press.stop();
    if (std::exchange(m_change, {}))
        m_container->clearSnapLines();
}

bool ResizableWindow::cancelDrag() {
    if (!m_press.isActive())
        return false;
    letGo();
    apply();
    return true;
}

void ResizableWindow::mouseDoubleClickEvent(QMouseEvent *event) {
    const auto edges = edgesAt(event->position().toPoint());
    if (edges && !*edges && event->button() == Qt::LeftButton)
        toggleMaximize();
}

void ResizableWindow::keyPressEvent(QKeyEvent *event) {
    static const QHash<int, QPoint> ways{
        {Qt::Key_Left, {-1, 0}}, {Qt::Key_Right, {1, 0}}, {Qt::Key_Up, {0, -1}}, {Qt::Key_Down, {0, 1}}};
    const QPoint way = ways.value(event->key());
    if (!hasFocus()) // the key was pressed in the content, which doesn't use it
        return QWidget::keyPressEvent(event);
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
        toggleMaximize();
    } else if (way.isNull()) {
        QWidget::keyPressEvent(event);
    } else if (changeable && !state.maximize && !m_press.isActive()) {
        const QPoint by = way * (event->modifiers() & Qt::ControlModifier ? 1 : dp(keyStep));
        const bool resizes = event->modifiers() & Qt::ShiftModifier;
        if (resizes && (!resizable || outOfLayout))
            return;
        const Qt::Edges edges = !resizes ? Qt::Edges() : by.x() ? Qt::RightEdge : Qt::BottomEdge;
        if (m_change && m_change->edges != edges)
            endChange();
        if (!m_change) {
            m_motion.stop();
            setGeometry(place());
            m_change = Change{.edges = edges, .hasBegun = true};
        }
        m_keysRest.stop();
        setGeometry(limited(moved(geometry(), edges, by), edges));
    }
}

void ResizableWindow::keyReleaseEvent(QKeyEvent *event) {
    m_keysRest.start();
    QWidget::keyReleaseEvent(event);
}

void ResizableWindow::enterEvent(QEnterEvent *) {
    m_hover.mark();
}

void ResizableWindow::leaveEvent(QEvent *) {
    m_hover.mark();
}

void ResizableWindow::toggleMaximize() {
    if (!changeable || !allowMaximize)
        return;
    endChange();
    state.maximize = !state.maximize;
    if (state.maximize)
        bringToFront();
    apply();
    emit maximizeChanged();
}

void ResizableWindow::toggleHide() {
    if (!changeable && !shownHere)
        return;
    state.hide = !state.hide;
    apply();
    emit hideChanged();
}

void ResizableWindow::closeWindow() {
    if (closeHides)
        return toggleHide();
    if (!changeable)
        return;
    emit removed();
    if (m_container)
        m_container->remove(this);
    deleteLater();
}

} // namespace palvant
