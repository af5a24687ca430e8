#pragma once

#include "mobile/chat/MessageItemRenderer.h"

#include <QListView>

namespace palvant::mobile {

// The messages of one chat. Read from its end, it follows new ones; anywhere else, what is read stays where
// it is, whatever comes and goes.
class MessageList final : public QListView {
    Q_OBJECT

public:
    explicit MessageList(QWidget *parent = nullptr);

    // Another chat is shown from now on: from its newest message, or from its oldest.
    void begin(bool atEnd);

    void reset() override;
    void doItemsLayout() override;

protected:
    void dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) override;
    void rowsInserted(const QModelIndex &parent, int first, int last) override;
    void rowsAboutToBeRemoved(const QModelIndex &parent, int first, int last) override;
    void scrollContentsBy(int dx, int dy) override;
    void resizeEvent(QResizeEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    bool viewportEvent(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;

private:
    struct Seen {
        QPersistentModelIndex row;
        int top;
    };

    bool isAtEnd() const { return verticalScrollBar()->value() >= verticalScrollBar()->maximum(); }
    bool isTouched() const;
    QString linkAt(const QPoint &point) const;
    void place();
    void look();
    // The keys move on from a row on the screen. Gives whether that was so before.
    bool beginInSight();

    MessageItemRenderer *m_renderer;
    QList<Seen> m_seen; // the rows on the screen
    bool m_isFollowing = true;
    bool m_isLaidOut = false; // since the last change
    bool m_isPlacing = false;
    int m_shift = 0; // of the rows since the finger came down
    QString m_pressedLink;
};

} // namespace palvant::mobile
