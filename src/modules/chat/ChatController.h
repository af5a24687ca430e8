#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "modules/chat/ChatModel.h"

namespace palvant::chat {

// Sends what the participant says and does, and applies what the server says. Sending changes nothing in the
// model: even the participant's own message appears only when the server sends it back.
class ChatController final : public Controller<ChatModel> {
    Q_OBJECT

public:
    explicit ChatController(std::shared_ptr<ChatModel> model);

    void getData() override;

    // An empty text is not sent.
    void chatSay(const QString &chatId, const QString &text);
    void addPrivateMessage(const QString &userId, const QString &text);
    void updateMessage(const MessageVO &message);
    void deleteMessage(const MessageVO &message);

    void setModeration(const QString &moderation, const ExtendedResponder &responder);
    void clearPublicChats();
    void archivateChats();

    void createUserChat(const UserChat &chat);
    void editUserChat(UserChat &chat);
    void deleteUserChat(const QString &chatId);

    // Requests the private chat with this participant, if it isn't in the list yet, and emits
    // privateChatOpened() or privateChatRefused().
    void openPrivateChat(const QString &userId);
    // Returns the chat if it has been added with addPrivatChat(). Otherwise returns a null pointer, and the
    // responder gets the server's answer.
    ChatPointer getChatWithoutMessages(const QString &chatId, const ExtendedResponder &responder);

signals:
    // The private chat that the participant has asked for is in the list, so the views can select it.
    void privateChatOpened(const palvant::chat::ChatPointer &chat);
    void privateChatRefused(const QString &userId);
    // The server hasn't got a text that was written for this reader (Chat::reader()). It is among the drafts
    // again.
    void notSent(const QString &reader);

private:
    void requestChats(const QString &command);
    void requestSettings();
    void showWaitingMessages();
    void send(const QString &command, const QVariantList &arguments, const QString &reader,
              const QString &text);

    void addMessages(const Secret<QVariantList> &messages);
    void updateMessages(const Secret<QVariantList> &messages);
    void deleteMessages(const Secret<QVariantList> &messages);
    void addChats(const Secret<QVariantList> &chats);
    void addChat(const Secret<QVariantList> &chat);
    void updateChats(const Secret<QVariantList> &chats);
    void updateChat(const Secret<QVariantList> &chat);
    void deleteChats(const Secret<QVariantList> &chats);
    void removeChat(const QString &chatId);
    void removeChats(const QVariantList &chatIds);
    void clearChats(const QVariantList &chatIds);
    void setChatSettings(const QVariantList &settings);
};

} // namespace palvant::chat
