#pragma once

#include <QTreeView>

namespace palvant {

// A list with columns, of which the first takes the room that the others leave. A click on a column's title
// sorts by it; the marks are on whole rows. A text that has no room shows whole in a tip.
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
