#pragma once

#include <QAbstractItemView>

namespace palvant {

// A row of a list, and where it stands in the view. With it, the view finds the row again after others have
// come or gone.
struct RowPlace {
    QPersistentModelIndex row;
    int top;
};

QList<RowPlace> rowsInSight(const QAbstractItemView &view);

} // namespace palvant
