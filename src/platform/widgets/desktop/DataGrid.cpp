#include "platform/widgets/desktop/DataGrid.h"

#include "platform/widgets/desktop/PlainTip.h"

#include <QHeaderView>
#include <QToolTip>

namespace palvant {

DataGrid::DataGrid(const QString &name, QWidget *parent) : QTreeView(parent) {
    setAccessibleName(name);
    setRootIsDecorated(false);
    setItemsExpandable(false);
    setExpandsOnDoubleClick(false);
    setUniformRowHeights(true);
    setAllColumnsShowFocus(true);
    setVerticalScrollMode(ScrollPerPixel);
    setEditTriggers(NoEditTriggers);
    setMouseTracking(true);
    header()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    // In the order of the list, until a title is clicked.
    setSortingEnabled(true);
    sortByColumn(-1, Qt::AscendingOrder);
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

bool DataGrid::viewportEvent(QEvent *event) {
    if (event->type() != QEvent::ToolTip)
        return QTreeView::viewportEvent(event);
    const auto *help = static_cast<QHelpEvent *>(event);
    const QModelIndex cell = indexAt(help->pos());
    const bool isCut = cell.isValid() && sizeHintForIndex(cell).width() > visualRect(cell).width();
    QToolTip::showText(help->globalPos(), isCut ? plainTip(cell.data().toString()) : QString(), this);
    return true;
}

} // namespace palvant
