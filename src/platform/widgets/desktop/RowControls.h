#pragma once

#include "platform/widgets/CommitPass.h"
#include "platform/widgets/Panel.h"

#include <QAbstractItemView>

namespace palvant {

// Controls that appear in one row of a list: in the row under the mouse, or else in the row that the keyboard
// is on. There is one set of controls for all rows. They are children of this panel, and act on row().
class RowControls : public Panel {
    Q_OBJECT

public:
    using Place = std::function<QRect(const QModelIndex &row)>;

    // The controls cover the given place from side to side. Without a place, they stand at the right edge of
    // the row. The view must have its model already.
    explicit RowControls(QAbstractItemView *view, Place place = {});

    QModelIndex row() const { return m_row; }
    void add(QWidget *control);

signals:
    // The controls are now in this row, or the row has changed.
    void shown(const QModelIndex &row);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void setRow(const QModelIndex &row);
    void follow();
    bool isForKeys() const; // whether the participant works in the list by keyboard

    QAbstractItemView *const m_view;
    const Place m_place;
    QPersistentModelIndex m_row;
    CommitPass m_commit{this, [this] { follow(); }};
};

} // namespace palvant
