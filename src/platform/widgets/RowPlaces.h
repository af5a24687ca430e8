#pragma once

#include <QAbstractItemView>

namespace palvant {

// A row of a list, and where it stands in the view. With it, the view finds the row again after others have
// come or gone.
struct RowPlace {
    QPersistentModelIndex row;
    int top;
};

// `column` is for the indexes of the rows.
QList<RowPlace> rowsInSight(const QAbstractItemView &view, int column = 0);

} // namespace palvant
