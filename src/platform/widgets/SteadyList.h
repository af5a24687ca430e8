#pragma once

#include <QListView>
#include <QScrollBar>

namespace palvant {

// A list that a finger can scroll. Rows may come and go, but what the participant reads stays in its place.
// Nothing scrolls the list by itself while a finger or a mouse button is down on it.
class SteadyList : public QListView {
    Q_OBJECT

public:
    explicit SteadyList(QWidget *parent = nullptr);

    // Shows its end from now on, and follows it whenever it is read from there.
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

    // The last one on the screen; none before the first layout.
    QModelIndex lastInSight() const;
    // A finger or a mouse button is down on it, or it still moves from the finger's push.
    bool isTouched() const;

private:
    struct Seen {
        QPersistentModelIndex row;
        int top;
    };

    void place();
    void notePlaces();
    void findEnd();

    QList<Seen> m_seen; // the rows on the screen, after the one that keeps its place
    bool m_followsEnd = false;
    bool m_isFollowing = false;
    bool m_isLaidOut = false; // since the last change
    bool m_isPlacing = false;
    int m_shift = 0; // of the rows since the finger came down
};

} // namespace palvant
