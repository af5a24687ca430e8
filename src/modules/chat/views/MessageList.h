#pragma once

#include "modules/chat/views/MessageItemRenderer.h"
#include "platform/widgets/SteadyList.h"

namespace palvant::chat {

// The messages of one chat. A click or a tap opens a link in a message.
class MessageList : public SteadyList {
    Q_OBJECT

public:
    // With settings, the messages follow them. See MessageItemRenderer.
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

    // The place beside the first line of a row's text.
    QRect sidePlace(const QModelIndex &row) const;

private:
    QStyleOptionViewItem optionOf(const QModelIndex &row) const;
    QString linkAt(const QPoint &point) const;
    // If the current row isn't on the screen, makes the last row there the current one, so that the keys go
    // on from what the participant sees. Returns whether the current row was on the screen before.
    bool beginInSight();

    MessageItemRenderer *m_renderer;
    QString m_pressedLink;
};

} // namespace palvant::chat
