#pragma once

#include "modules/chat/views/MessageItemRenderer.h"
#include "platform/widgets/SteadyList.h"

namespace palvant::chat {

// The messages of one chat. A tap opens a link in them.
class MessageList : public SteadyList {
    Q_OBJECT

public:
    // With settings, the messages look as these say.
    explicit MessageList(QWidget *parent = nullptr, const ChatSettings *settings = nullptr);

    void reset() override;

protected:
    void dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) override;
    void rowsAboutToBeRemoved(const QModelIndex &parent, int first, int last) override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;

    // Beside the first line of a row.
    QRect sidePlace(const QModelIndex &row) const;

private:
    QStyleOptionViewItem optionOf(const QModelIndex &row) const;
    QString linkAt(const QPoint &point) const;
    // The keys move on from a row on the screen. Gives whether that was so before.
    bool beginInSight();

    MessageItemRenderer *m_renderer;
    QString m_pressedLink;
};

} // namespace palvant::chat
