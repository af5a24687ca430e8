#include "platform/widgets/RowPlaces.h"

namespace palvant {

QList<RowPlace> rowsInSight(const QAbstractItemView &view, int column) {
    QList<RowPlace> places;
    for (QModelIndex row = view.indexAt({0, 0}); row.isValid(); row = row.siblingAtRow(row.row() + 1)) {
        const int top = view.visualRect(row).top();
        if (top >= view.viewport()->height())
            break;
        places.append({row.siblingAtColumn(column), top});
    }
    return places;
}

} // namespace palvant
