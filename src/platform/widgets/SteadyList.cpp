#include "platform/widgets/SteadyList.h"

#include "platform/widgets/TouchScroll.h"

#include <QScroller>

namespace palvant {

SteadyList::SteadyList(QWidget *parent) : QListView(parent) {
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scrollByTouch(this);
}

// A row that moves to another place, for example because a file gets a new name, doesn't take the list along.
void SteadyList::setModel(QAbstractItemModel *model) {
    QListView::setModel(model);
    connect(model, &QAbstractItemModel::rowsAboutToBeMoved, this,
            [this, model](const QModelIndex &, int first, int last) {
                m_seen.removeIf([=](const RowPlace &seen) {
                    return seen.row.model() == model && seen.row.row() >= first && seen.row.row() <= last;
                });
            });
}

void SteadyList::followEnd() {
    m_followsEnd = m_isFollowing = true;
    m_seen.clear();
    scheduleDelayedItemsLayout();
}

void SteadyList::reset() {
    m_isLaidOut = false;
    QListView::reset();
}

void SteadyList::dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) {
    m_isLaidOut = false;
    QListView::dataChanged(first, last, roles);
}

void SteadyList::rowsInserted(const QModelIndex &parent, int first, int last) {
    m_isLaidOut = false;
    QListView::rowsInserted(parent, first, last);
}

void SteadyList::rowsAboutToBeRemoved(const QModelIndex &parent, int first, int last) {
    m_isLaidOut = false;
    QListView::rowsAboutToBeRemoved(parent, first, last);
}

void SteadyList::resizeEvent(QResizeEvent *event) {
    m_isPlacing = true;
    QListView::resizeEvent(event);
    m_isPlacing = false;
    scheduleDelayedItemsLayout();
}

void SteadyList::doItemsLayout() {
    const int before = verticalScrollBar()->value();
    m_isPlacing = true;
    QListView::doItemsLayout();
    place();
    m_isPlacing = false;
    m_shift += verticalScrollBar()->value() - before;
    m_isLaidOut = true;
    if (!isTouched()) // otherwise new rows may have come meanwhile, and the list still has to scroll to them
        findEnd();
}

// When a press on a row at the edge lasts, Qt would scroll to this row.
void SteadyList::scrollTo(const QModelIndex &row, ScrollHint hint) {
    if (!isTouched())
        QListView::scrollTo(row, hint);
}

void SteadyList::place() {
    QScrollBar *bar = verticalScrollBar();
    if (m_isFollowing && (m_seen.isEmpty() || !isTouched())) {
        bar->setValue(bar->maximum());
        return notePlaces();
    }
    const auto found = std::ranges::find_if(m_seen, [](const RowPlace &seen) { return seen.row.isValid(); });
    if (found == m_seen.end()) {
        bar->setValue(0);
        return notePlaces();
    }
    // It is the same item each time. If several items stand in a line, the others may move to another line.
    const RowPlace still = *found;
    const int top = visualRect(still.row).top(); // this may lay out the list again, and change m_seen
    bar->setValue(bar->value() + top - still.top);
    notePlaces();
    m_seen.prepend({still.row, visualRect(still.row).top()});
}

void SteadyList::notePlaces() {
    m_seen = rowsInSight(*this);
}

void SteadyList::findEnd() {
    m_isFollowing = m_followsEnd && isAtEnd();
}

QModelIndex SteadyList::lastInSight() const {
    return m_seen.isEmpty() ? QModelIndex() : QModelIndex(m_seen.last().row);
}

void SteadyList::scrollContentsBy(int dx, int dy) {
    QListView::scrollContentsBy(dx, dy);
    if (m_isPlacing)
        return;
    if (m_isLaidOut) {
        notePlaces();
    } else {
        for (RowPlace &seen : m_seen)
            seen.top += dy;
    }
    findEnd();
}

// For Qt, the mouse stays over the widget that was pressed until the button is released.
bool SteadyList::isTouched() const {
    return (underMouse() && QGuiApplication::mouseButtons()) ||
           QScroller::scroller(viewport())->state() != QScroller::Inactive;
}

// The positions that Qt sends while a finger moves the list count from where the finger came down. What the
// list has scrolled by itself since then is added to them.
bool SteadyList::viewportEvent(QEvent *event) {
    if (event->type() == QEvent::ScrollPrepare)
        m_shift = 0;
    if (event->type() == QEvent::Scroll) {
        const auto *scroll = static_cast<QScrollEvent *>(event);
        QScrollEvent shifted(scroll->contentPos() + QPointF(0, m_shift), scroll->overshootDistance(),
                             scroll->scrollState());
        return QListView::viewportEvent(&shifted);
    }
    if (event->type() == QEvent::MouseButtonRelease && m_isFollowing)
        scheduleDelayedItemsLayout(); // scrolls to the rows that came during the press
    return QListView::viewportEvent(event);
}

} // namespace palvant
