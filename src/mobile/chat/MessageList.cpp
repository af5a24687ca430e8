#include "mobile/chat/MessageList.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"
#include "platform/widgets/WebLink.h"

#include <QScroller>

namespace palvant::mobile {

MessageList::MessageList(QWidget *parent) : QListView(parent), m_renderer(new MessageItemRenderer(this)) {
    setItemDelegate(m_renderer);
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scrollByTouch(this);
    connect(QScroller::scroller(viewport()), &QScroller::stateChanged, this,
            [this](QScroller::State state) { m_isFollowing = state == QScroller::Inactive && isAtEnd(); });
}

void MessageList::begin(bool atEnd) {
    m_isFollowing = atEnd;
    m_seen.clear();
    scheduleDelayedItemsLayout();
}

void MessageList::reset() {
    m_renderer->forgetAll();
    m_isLaidOut = false;
    QListView::reset();
}

void MessageList::dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) {
    m_renderer->forget(first, last);
    m_isLaidOut = false;
    QListView::dataChanged(first, last, roles);
}

void MessageList::rowsInserted(const QModelIndex &parent, int first, int last) {
    m_isLaidOut = false;
    QListView::rowsInserted(parent, first, last);
}

void MessageList::rowsAboutToBeRemoved(const QModelIndex &parent, int first, int last) {
    m_renderer->forget(model()->index(first, 0), model()->index(last, 0));
    m_isLaidOut = false;
    QListView::rowsAboutToBeRemoved(parent, first, last);
}

void MessageList::resizeEvent(QResizeEvent *event) {
    m_isPlacing = true;
    QListView::resizeEvent(event);
    m_isPlacing = false;
    scheduleDelayedItemsLayout();
}

void MessageList::doItemsLayout() {
    const int before = verticalScrollBar()->value();
    m_isPlacing = true;
    QListView::doItemsLayout();
    place();
    m_isPlacing = false;
    m_shift += verticalScrollBar()->value() - before;
    m_isLaidOut = true;
    look();
    if (!isTouched())
        m_isFollowing = isAtEnd();
}

void MessageList::place() {
    QScrollBar *bar = verticalScrollBar();
    if (m_isFollowing) {
        bar->setValue(bar->maximum());
        return;
    }
    const auto still = std::ranges::find_if(m_seen, [](const Seen &seen) { return seen.row.isValid(); });
    bar->setValue(still == m_seen.end() ? 0 : bar->value() + visualRect(still->row).top() - still->top);
}

void MessageList::look() {
    m_seen.clear();
    for (QModelIndex row = indexAt({0, 0}); row.isValid(); row = row.siblingAtRow(row.row() + 1)) {
        const int top = visualRect(row).top();
        if (top >= viewport()->height())
            break;
        m_seen.append({row, top});
    }
}

void MessageList::scrollContentsBy(int dx, int dy) {
    QListView::scrollContentsBy(dx, dy);
    if (m_isPlacing)
        return;
    if (m_isLaidOut) {
        look();
    } else {
        for (Seen &seen : m_seen)
            seen.top += dy;
    }
    if (!isTouched())
        m_isFollowing = isAtEnd();
}

bool MessageList::isTouched() const {
    return QScroller::hasScroller(viewport()) &&
           QScroller::scroller(viewport())->state() != QScroller::Inactive;
}

void MessageList::paintEvent(QPaintEvent *event) {
    QListView::paintEvent(event);
    if (model()->rowCount() > 0)
        return;
    QPainter painter(viewport());
    painter.setPen(theme::textMuted);
    painter.drawText(viewport()->rect(), Qt::AlignCenter, text("chat", "labelEmpty"));
}

// A finger moves the list by places that count from where it came down.
bool MessageList::viewportEvent(QEvent *event) {
    if (event->type() == QEvent::ScrollPrepare)
        m_shift = 0;
    if (event->type() == QEvent::Scroll) {
        const auto *scroll = static_cast<QScrollEvent *>(event);
        QScrollEvent shifted(scroll->contentPos() + QPointF(0, m_shift), scroll->overshootDistance(),
                             scroll->scrollState());
        return QListView::viewportEvent(&shifted);
    }
    return QListView::viewportEvent(event);
}

QString MessageList::linkAt(const QPoint &point) const {
    const QModelIndex row = indexAt(point);
    if (!row.isValid())
        return {};
    QStyleOptionViewItem option;
    initViewItemOption(&option);
    option.rect = visualRect(row);
    return m_renderer->linkAt(point, option, row);
}

void MessageList::mousePressEvent(QMouseEvent *event) {
    QListView::mousePressEvent(event);
    m_pressedLink = event->button() == Qt::LeftButton ? linkAt(event->pos()) : QString();
}

void MessageList::mouseReleaseEvent(QMouseEvent *event) {
    QListView::mouseReleaseEvent(event);
    if (m_pressedLink == linkAt(event->pos()))
        openWebLink(m_pressedLink);
}

// Who has no finger opens the first link of a row.
void MessageList::keyPressEvent(QKeyEvent *event) {
    const bool wasInSight = beginInSight();
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
        QListView::keyPressEvent(event);
    else if (wasInSight)
        openWebLink(MessageItemRenderer::firstLink(currentIndex()));
}

void MessageList::focusInEvent(QFocusEvent *event) {
    QListView::focusInEvent(event);
    if (event->reason() != Qt::MouseFocusReason)
        beginInSight();
}

bool MessageList::beginInSight() {
    const bool isInSight = viewport()->rect().intersects(visualRect(currentIndex()));
    if (!isInSight && !m_seen.isEmpty())
        setCurrentIndex(m_seen.last().row);
    return isInSight;
}

} // namespace palvant::mobile
