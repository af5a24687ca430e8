#include "platform/widgets/desktop/DataGrid.h"

#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/desktop/PlainTip.h"

#include <QHeaderView>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <QToolTip>

namespace palvant {

namespace {

// Shows a text of several lines in one line, since all rows have the same height.
class OneLine final : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    QString displayText(const QVariant &value, const QLocale &locale) const override {
        return QStyledItemDelegate::displayText(value, locale).simplified();
    }
};

} // namespace

DataGrid::DataGrid(const QString &name, QWidget *parent) : QTreeView(parent) {
    setItemDelegate(new OneLine(this));
    setAccessibleName(name);
    setRootIsDecorated(false);
    setItemsExpandable(false);
    setExpandsOnDoubleClick(false);
    setUniformRowHeights(true);
    setAllColumnsShowFocus(true);
    setVerticalScrollMode(ScrollPerPixel);
    setEditTriggers(NoEditTriggers);
    setMouseTracking(true);
    connect(this, &QAbstractItemView::entered, viewport(), qOverload<>(&QWidget::update));
    connect(this, &QAbstractItemView::viewportEntered, viewport(), qOverload<>(&QWidget::update));
    header()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    // The rows stand in the order of the list until the title of a column is clicked.
    setSortingEnabled(true);
    sortByColumn(-1, Qt::AscendingOrder);
    connect(header(), &QHeaderView::sortIndicatorChanged, this, [this] {
        m_seen.clear();
        scrollToTop();
    });
}

void DataGrid::setModel(QAbstractItemModel *model) {
    QTreeView::setModel(model);
    if (!header()->count())
        return;
    header()->setStretchLastSection(false);
    header()->setSectionResizeMode(0, QHeaderView::Stretch);
    for (int column = 1; column < header()->count(); ++column)
        resizeColumnToContents(column);
}

// Qt searches in the column of the current cell.
void DataGrid::keyboardSearch(const QString &letters) {
    const QModelIndex cell = currentIndex().isValid() ? currentIndex() : model()->index(0, 0);
    selectionModel()->setCurrentIndex(cell.siblingAtColumn(m_searchColumn), QItemSelectionModel::NoUpdate);
    QTreeView::keyboardSearch(letters);
}

// --- The places of the rows

void DataGrid::doItemsLayout() {
    const bool isScrolled = verticalScrollBar()->value() > 0;
    QTreeView::doItemsLayout();
    if (isScrolled)
        keepPlace();
    notePlaces();
}

void DataGrid::keepPlace() {
    const int mouse = viewport()->underMouse() ? viewport()->mapFromGlobal(QCursor::pos()).y() : 0;
    m_seen.removeIf([](const RowPlace &seen) { return !seen.row.isValid(); });
    std::optional<RowPlace> still;
    for (qsizetype i = 1; i < m_seen.size(); ++i) {
        const RowPlace &one = m_seen[i - 1], &next = m_seen[i];
        if (next.row.row() != one.row.row() + 1) // one of them may have been sorted to another place
            continue;
        for (const RowPlace &seen : {one, next}) {
            if (!still || seen.top <= mouse)
                still = seen;
        }
    }
    if (!still)
        return;
    const QModelIndex shown = still->row.sibling(still->row.row(), header()->logicalIndexAt(0));
    verticalScrollBar()->setValue(verticalScrollBar()->value() + visualRect(shown).top() - still->top);
}

// When many rows are removed at once, what is known of them goes to the next rows, but each cell takes only
// one index. The current row is more important, and its cell is seldom in the last column.
void DataGrid::notePlaces() {
    m_seen = rowsInSight(*this, model() ? model()->columnCount() - 1 : 0);
    if (!viewport()->underMouse())
        return;
    // Qt marks the row that was under the mouse when the mouse last moved.
    const QPointF mouse = viewport()->mapFromGlobal(QPointF(QCursor::pos()));
    QHoverEvent hover(QEvent::HoverMove, mouse, mouse);
    QCoreApplication::sendEvent(viewport(), &hover);
}

void DataGrid::scrollContentsBy(int dx, int dy) {
    QTreeView::scrollContentsBy(dx, dy);
    for (RowPlace &seen : m_seen) // if rows have come or gone, they are laid out now
        seen.top += dy;
    notePlaces();
}

void DataGrid::resizeEvent(QResizeEvent *event) {
    QTreeView::resizeEvent(event);
    notePlaces();
}

// --- What is shown

// Marks the whole row under the mouse. Where single cells can be selected, Qt would mark only one cell.
void DataGrid::drawRow(QPainter *painter, const QStyleOptionViewItem &option,
                       const QModelIndex &index) const {
    const QPoint mouse = viewport()->mapFromGlobal(QCursor::pos());
    if (selectionBehavior() == SelectItems && viewport()->underMouse() && indexAt(mouse).row() == index.row())
        paintPanel(*painter, option.rect, theme::raised, theme::radiusSmall);
    QTreeView::drawRow(painter, option, index);
}

bool DataGrid::viewportEvent(QEvent *event) {
    if (event->type() == QEvent::Leave)
        viewport()->update();
    if (event->type() != QEvent::ToolTip)
        return QTreeView::viewportEvent(event);
    const auto *help = static_cast<QHelpEvent *>(event);
    const QModelIndex cell = indexAt(help->pos());
    const bool isCut = cell.isValid() && sizeHintForIndex(cell).width() > visualRect(cell).width();
    QToolTip::showText(help->globalPos(), isCut ? plainTip(cell.data().toString()) : QString(), this);
    return true;
}

} // namespace palvant
