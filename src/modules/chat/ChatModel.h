#pragma once

#include "core/modules/BasicModel.h"
#include "modules/chat/model/ChatSettings.h"
#include "modules/chat/model/PrivateChat.h"
#include "modules/chat/model/UserChat.h"

namespace palvant::userslist {
class UserVO;
}

namespace palvant::chat {

using ChatPointer = std::shared_ptr<Chat>;
using MessagePointer = std::shared_ptr<MessageVO>;

// Texts that are still being written, each for its own readers: a chat, or one participant. They outlive a
// lost connection, but not the room.
struct Drafts {
    QHash<QString, QString> texts; // by reader
    QString reader;                // of the one on the screen
};

// The chats of a discussion. Changes to unknown chats and messages are ignored.
class ChatModel final : public BasicModel {
public:
    ChatModel();

    // The public chat comes first, the others in the order in which they came.
    ObservableList<Chat> chats;
    // Fetched without their messages, for whoever asked. No view shows them.
    ObservableList<Chat> privatChats;

    // Of the messages that this participant sends.
    Field<QRgb> fontColor{this, "fontColor", MessageVO::DEFAULT_FONT_COLOR};
    Field<QRgb> backgroundColor{this, "backgroundColor", MessageVO::DEFAULT_BACKGROUND_COLOR};

    // The id of the chat that the web client's window shows.
    Field<QString> currentChat{this, "currentChat"};

    Drafts drafts;
    // The next room begins without them, even if it is the same one.
    void forgetDrafts() { m_room.clear(); }

    ChatSettings settings;
    QString getModeration() const { return settings.moderation; }

    ChatPointer getChatById(const QString &chatId) const;
    ChatPointer getPrivatChatById(const QString &chatId) const;
    std::shared_ptr<PrivateChat> getPrivateChatByUserId(const QString &userId) const;
    std::vector<std::shared_ptr<UserChat>> getUserChats() const;
    bool isPublicChat(const QString &chatId) const;

    // Those that are held are replaced where they stand. The first call completes the first data.
    void addChats(const std::vector<ChatPointer> &added);
    void updateChats(const std::vector<ChatPointer> &changed);
    void deleteChat(const QString &chatId);
    void deleteChats(const std::vector<ChatPointer> &deleted);
    void clearChats(const QStringList &chatIds);
    void removeQuestionsChat();
    void addPrivatChat(const ChatPointer &chat) { privatChats.append(chat); }

    void addMessages(const std::vector<MessagePointer> &added);
    void updateMessages(const std::vector<MessagePointer> &changed);
    void deleteMessages(const std::vector<MessagePointer> &deleted);
    // The messages of these participants take the names that they have now.
    void updateMessageSender(const std::vector<std::shared_ptr<userslist::UserVO>> &users);

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

private:
    QString m_room;
};

} // namespace palvant::chat
