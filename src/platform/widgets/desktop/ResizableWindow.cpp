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
    connect(&m_press, &PressCapture::released, this, &ResizableWindow::endDrag);
    connect(&m_press, &PressCapture::lost, this, &ResizableWindow::endDrag);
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
    m_closeButton->setTip(word("closeWindow"));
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

void ResizableWindow::takeState(const WindowState &shared) {
    state = shared;
    if (m_drag)
        m_drag->before = shared;
    apply();
}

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
    if (!changeable && m_drag)
        state = m_drag->before; // the others still see the window there
    if (!changeable || state.hide)
        letGo();
    m_hideButton->setVisible(hasButtons && changeable && allowHide && !(allowClose && closeHides));
    m_maximizeButton->setVisible(hasButtons && changeable && allowMaximize);
    m_maximizeButton->setPicture(state.maximize ? "window_restore" : "window_maximize");
    m_closeButton->setVisible(shownHere || (hasButtons && changeable && allowClose));
    m_titleDisplay->setColor(m_container->activeWindow() == this ? theme::text : theme::textMuted);
    setWords();
    showButtons();

    const std::optional<WindowState> before = std::exchange(m_shown, state);
    setVisible(!state.hide);
    m_container->setHidden(this, state.hide);
    if (!before || before->hide || state.hide) {
        m_motion.stop();
        setGeometry(place());
    }
    m_container->m_arrange.mark();
}

void ResizableWindow::moveToPlace() {
    const QRect target = place();
    if ((m_drag && m_drag->hasBegun) ||
        target ==
            (m_motion.state() == QVariantAnimation::Running ? m_motion.endValue().toRect() : geometry()))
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
        setGeometry(place());
}

void ResizableWindow::showButtons() {
    const QWidget *const focus = QApplication::focusWidget();
    const bool hasMenuOpen =
        std::ranges::any_of(m_buttonsGroup->findChildren<QAbstractButton *>(), &QAbstractButton::isChecked);
    const bool shown =
        !autoHideButtons || m_drag || hasMenuOpen || underMouse() || focus == this || isAncestorOf(focus);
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
    if (!changeable || !edges || event->button() != Qt::LeftButton)
        return;
    m_drag = Drag{*edges, event->globalPosition().toPoint(), geometry(), state};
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

void ResizableWindow::dragTo(const QPointF &point) {
    const QPoint by = point.toPoint() - m_drag->from;
    if (!m_drag->hasBegun && by.manhattanLength() <= jerk)
        return;
    if (!std::exchange(m_drag->hasBegun, true)) {
        m_motion.stop();
        m_drag->place = geometry();
    }
    if (!m_drag->edges && state.maximize)
        return;
    if (state.maximize) {
        state.maximize = false;
        state.update(0, 0, 100, 100);
    }
    const QRect &from = m_drag->place;
    const auto moves = [&](Qt::Edge edge) { return !m_drag->edges || m_drag->edges & edge; };
    const QRect wanted = from.adjusted(moves(Qt::LeftEdge) ? by.x() : 0, moves(Qt::TopEdge) ? by.y() : 0,
                                       moves(Qt::RightEdge) ? by.x() : 0, moves(Qt::BottomEdge) ? by.y() : 0);
    changePlace(m_container->snap(this, wanted, m_drag->edges), m_drag->edges);
    checkBringToFront();
}

void ResizableWindow::endDrag() {
    if (!m_drag)
        return;
    const Drag drag = *std::exchange(m_drag, {});
    m_container->clearSnapLines();
    showButtons();
    if (!drag.hasBegun)
        return;
    // Somebody else may have changed the state during the drag. The place on this screen counts.
    if (!state.maximize)
        changePlace(geometry(), drag.edges);
    tellPlace(drag.before);
}

bool ResizableWindow::cancelDrag() {
    if (!m_drag)
        return false;
    state = m_drag->before;
    letGo();
    apply();
    return true;
}

// Ends a drag, or a movement by keys, without a signal.
void ResizableWindow::letGo() {
    m_press.stop();
    m_beforeKeys.reset();
    if (std::exchange(m_drag, {}) && m_container)
        m_container->clearSnapLines();
}

void ResizableWindow::tellPlace(const WindowState &before) {
    apply(); // also if only others have changed the window meanwhile
    if (state != before)
        emit placeChanged();
}

// Moves or resizes the window, within the container and not below its least size, and writes the new place
// into the state.
void ResizableWindow::changePlace(QRect wanted, Qt::Edges edges) {
    const QSize room = m_container->size();
    const QSize least = minimumSize().expandedTo(minimumSizeHint()).boundedTo(room);
    if (!edges) {
        wanted.moveLeft(std::clamp(wanted.left(), 0, std::max(0, room.width() - wanted.width())));
        wanted.moveTop(std::clamp(wanted.top(), 0, std::max(0, room.height() - wanted.height())));
    }
    if (edges & Qt::LeftEdge)
        wanted.setLeft(std::clamp(wanted.left(), 0, std::max(0, wanted.right() + 1 - least.width())));
    if (edges & Qt::TopEdge)
        wanted.setTop(std::clamp(wanted.top(), 0, std::max(0, wanted.bottom() + 1 - least.height())));
    if (edges & Qt::RightEdge)
        wanted.setWidth(
            std::clamp(wanted.width(), least.width(), std::max(least.width(), room.width() - wanted.left())));
    if (edges & Qt::BottomEdge)
        wanted.setHeight(std::clamp(wanted.height(), least.height(),
                                    std::max(least.height(), room.height() - wanted.top())));
    setGeometry(wanted);

    const auto across = [&](int pixels) { return pixels * 100. / room.width(); };
    const auto down = [&](int pixels) { return pixels * 100. / room.height(); };
    if (!edges || edges & Qt::LeftEdge)
        state.xPercent = across(wanted.left());
    if (!edges || edges & Qt::TopEdge)
        state.yPercent = down(wanted.top());
    // place() may have let it begin later than its percentages say, and so made it narrower.
    if (edges & (Qt::LeftEdge | Qt::RightEdge))
        state.widthPercent =
            across(wanted.right() + 1 - std::clamp(pixels(state.xPercent, room.width()), 0, wanted.left()));
    else if (wanted.width() + 1 < pixels(state.widthPercent, room.width()))
        state.widthPercent = across(wanted.width());
    if (edges & (Qt::TopEdge | Qt::BottomEdge))
        state.heightPercent = down(wanted.height());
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
    } else if (way.isNull() || !m_container) {
        QWidget::keyPressEvent(event);
    } else if (changeable && !state.maximize) {
        const QPoint by = way * (event->modifiers() & Qt::ControlModifier ? 1 : dp(keyStep));
        const bool resizes = event->modifiers() & Qt::ShiftModifier;
        if (resizes && (!resizable || outOfLayout))
            return;
        if (!m_beforeKeys)
            m_beforeKeys = state;
        m_keysRest.stop();
        m_motion.stop();
        changePlace(resizes ? geometry().adjusted(0, 0, by.x(), by.y()) : geometry().translated(by),
                    !resizes ? Qt::Edges()
                    : by.x() ? Qt::Edges(Qt::RightEdge)
                             : Qt::Edges(Qt::BottomEdge));
    }
}

void ResizableWindow::keyReleaseEvent(QKeyEvent *event) {
    if (m_beforeKeys)
        m_keysRest.start();
    else
        QWidget::keyReleaseEvent(event);
}

void ResizableWindow::endKeys() {
    if (m_beforeKeys)
        tellPlace(*std::exchange(m_beforeKeys, {}));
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
