#pragma once

#include "platform/widgets/CommitPass.h"
#include "platform/widgets/Panel.h"

#include <QAbstractItemView>

namespace palvant {

// The controls of one row of a list: the one under the mouse, else the one that the keyboard is on. They are
// children of this panel, made once, and act on row().
class RowControls : public Panel {
    Q_OBJECT

public:
    using Place = std::function<QRect(const QModelIndex &row)>;

    // They cover that place from side to side; without one, they stand at the row's right edge. The view has
    // its model.
    explicit RowControls(QAbstractItemView *view, Place place = {});

    QModelIndex row() const { return m_row; }
    void add(QWidget *control);

signals:
    // They stand beside that row from now on, or it has changed.
    void shown(const QModelIndex &row);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void setRow(const QModelIndex &row);
    void follow();
    bool isForKeys() const; // they came by keyboard

    QAbstractItemView *const m_view;
    const Place m_place;
    QPersistentModelIndex m_row;
    CommitPass m_commit{this, [this] { follow(); }};
};

} // namespace palvant
