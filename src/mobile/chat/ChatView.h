#pragma once

#include "modules/chat/model/WhomVO.h"
#include "modules/chat/views/Draft.h"

#include <QWidget>

namespace palvant {
class Button;
class Label;
class TextAreaExtended;
} // namespace palvant

namespace palvant::chat {
class MessageList;
class ShownMessages;
} // namespace palvant::chat

namespace palvant::mobile {

// Shows one chat of the room at a time, and a field to write in. The button beside the field shows who will
// read the text.
class ChatView final : public QWidget {
    Q_OBJECT

public:
    explicit ChatView(QWidget *parent = nullptr);

    // A view with little height has no title, unless only the title says who will read the text.
    void showTitle(bool isShown);
    // Whether there are new messages that the participant has not seen, in any chat.
    bool hasNews() const;

signals:
    void newsChanged();

protected:
    void resizeEvent(QResizeEvent *event) override;
    void showEvent(QShowEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    using ChatPointer = std::shared_ptr<chat::Chat>;

    using Change = chat::Draft::Change;

    void start();
    void chatsInserted(int first, int last);
    void chatsChanged();
    // This happens when the participant who was chosen has left.
    void privateChatRefused(const QString &userId);
    void textsChanged();
    void followNews();
    void markSeen();

    void setCurrentChat(const ChatPointer &chat, Change change = Change::Other);
    void setWhom(const std::shared_ptr<chat::WhomVO> &whom);
    void readerChanged(Change change);
    bool isPrivate() const { return m_currentChat && m_currentChat->type == chat::ChatTypes::PRIVATE; }
    bool isForOne() const { return m_whom || isPrivate(); }
    void showReader();

    void chooseWhom();
    void openChooser();
    void send();

    Label *const titleLabel;
    Label *const m_kindLabel;
    chat::MessageList *const dataGroup;
    Button *const whomBtn;
    TextAreaExtended *const messageTextArea;
    Button *const chatButton;

    chat::ShownMessages *const m_messages;
    bool m_hasTitle = true;
    ChatPointer m_currentChat;
    // The participant who will read the text, while the private chat with them isn't open yet; otherwise
    // null.
    std::shared_ptr<chat::WhomVO> m_whom;
    chat::Draft m_draft;
};

} // namespace palvant::mobile
