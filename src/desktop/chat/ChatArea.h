#pragma once

#include "modules/chat/ChatModel.h"
#include "modules/chat/views/MessageList.h"
#include "modules/chat/views/ShownMessages.h"

class QCheckBox;

namespace palvant {
class ButtonWithIcon;
class RowControls;
} // namespace palvant

namespace palvant::desktop {

// The messages of one chat. New messages are announced also while another chat is on the screen. The row
// under the mouse, or the row that has the keyboard focus, shows its buttons.
class ChatArea final : public chat::MessageList {
    Q_OBJECT

public:
    explicit ChatArea(const chat::ChatPointer &chat);

    const chat::ChatPointer &chat() const { return m_chat; }
    // Call this when the server has sent the same chat again.
    void setChat(const chat::ChatPointer &chat);

    // Whether there is a new message that the participant has not seen.
    bool hasNewMessage() const { return m_hasNewMessage; }

    // Plays a sound, shows a mark, or both: what the participant has chosen in the settings.
    void announce();

    void doItemsLayout() override;

signals:
    void hasNewMessageChanged(bool hasNewMessage);
    void menuWanted(const palvant::chat::MessagePointer &message, const QPoint &globalPoint);

protected:
    void showEvent(QShowEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;

private:
    void setHasNewMessage(bool hasNewMessage);
    void announceMessages();
    void markSeen();
    void setTexts();
    chat::MessagePointer messageAt(const QModelIndex &row) const;
    void openMenu(const QModelIndex &row, const QPoint &globalPoint);

    void toggleHidden();

    chat::ChatPointer m_chat;
    chat::ShownMessages m_messages;
    bool m_hasNewMessage = false;

    RowControls *m_menuWrapper;
    QCheckBox *const m_shownCheckbox;
    ButtonWithIcon *const m_settingsButton;
};

} // namespace palvant::desktop
