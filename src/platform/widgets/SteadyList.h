#pragma once

#include "platform/widgets/RowPlaces.h"

#include <QListView>
#include <QScrollBar>

namespace palvant {

// A list that a finger can scroll. Rows may come and go, but what the participant reads stays in its place.
// Nothing scrolls the list by itself while a finger or a mouse button is down on it.
//
// `DataGrid` keeps its rows in their place in another way: it has neither a finger nor new rows at its end to
// follow, but a mouse that is about to click, and rows that are sorted again.
class SteadyList : public QListView {
    Q_OBJECT

public:
    explicit SteadyList(QWidget *parent = nullptr);

    void setModel(QAbstractItemModel *model) override;

    // Scrolls to the end. From now on, whenever the end is in sight, the list also scrolls to new rows there.
    void followEnd();
    bool isAtEnd() const { return verticalScrollBar()->value() >= verticalScrollBar()->maximum(); }

    void reset() override;
    void doItemsLayout() override;
    void scrollTo(const QModelIndex &row, ScrollHint hint = EnsureVisible) override;

protected:
    void dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) override;
    void rowsInserted(const QModelIndex &parent, int first, int last) override;
    void rowsAboutToBeRemoved(const QModelIndex &parent, int first, int last) override;
    void scrollContentsBy(int dx, int dy) override;
    void resizeEvent(QResizeEvent *event) override;
    bool viewportEvent(QEvent *event) override;

    // The last row in sight. An invalid index before the first layout.
    QModelIndex lastInSight() const;
    // Whether a finger or a mouse button is down on the list, or the list still glides after a finger has
    // left it.
    bool isTouched() const;

private:
    void place();
    void notePlaces();
    void findEnd();

    QList<RowPlace> m_seen; // first the row that keeps its place, then all rows in sight
    bool m_followsEnd = false;
    bool m_isFollowing = false;
    bool m_isLaidOut = false; // whether the rows were laid out after the last change
    bool m_isPlacing = false;
    int m_shift = 0; // how far the list has scrolled by itself since the finger came down
};

} // namespace palvant
