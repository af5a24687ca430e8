#pragma once

#include "platform/widgets/RowPlaces.h"

#include <QTreeView>

namespace palvant {

// A list with columns. The first column takes the room that the others leave. A click on a column's title
// sorts by this column, and shows the top of the list. A text that doesn't fit shows in full in a tip.
//
// Rows may come and go, but after the list was scrolled, the row under the mouse stays there. If the mouse is
// elsewhere, the first row in sight stays in its place. `SteadyList` says why it does this in another way.
class DataGrid : public QTreeView {
    Q_OBJECT

public:
    // The name is for screen readers.
    explicit DataGrid(const QString &name, QWidget *parent = nullptr);

    // Typed letters select the next row whose text in this column begins with them. Without a call, it is the
    // first column.
    void setSearchColumn(int column) { m_searchColumn = column; }

    void setModel(QAbstractItemModel *model) override;
    void doItemsLayout() override;
    void keyboardSearch(const QString &letters) override;

protected:
    void drawRow(QPainter *painter, const QStyleOptionViewItem &option,
                 const QModelIndex &index) const override;
    void resizeEvent(QResizeEvent *event) override;
    void scrollContentsBy(int dx, int dy) override;
    bool viewportEvent(QEvent *event) override;

private:
    void keepPlace();
    void notePlaces();

    int m_searchColumn = 0;
    QList<RowPlace> m_seen;
};

} // namespace palvant
