#pragma once

#include <QTreeView>

namespace palvant {

// A list with columns. The first column takes the room that the others leave. A click on a column's title
// sorts by this column. A text that doesn't fit shows in full in a tip.
class DataGrid : public QTreeView {
    Q_OBJECT

public:
    // The name is for screen readers.
    explicit DataGrid(const QString &name, QWidget *parent = nullptr);

    void setModel(QAbstractItemModel *model) override;

protected:
    void drawRow(QPainter *painter, const QStyleOptionViewItem &option,
                 const QModelIndex &index) const override;
    bool viewportEvent(QEvent *event) override;
};

} // namespace palvant
