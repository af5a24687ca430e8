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

// Texts that the participant has typed but not sent. Each belongs to its readers: those of a chat, or one
// participant. The texts survive a lost connection, but not the way into another room.
struct Drafts {
    QHash<QString, QString> texts; // by Chat::reader()
    QString reader;                // of the text that was on the screen last
};

// The chats of a discussion. A change to a chat or message that isn't in the lists is ignored.
class ChatModel final : public BasicModel {
public:
    ChatModel();

    // The public chat comes first, the others in the order in which they came.
    ObservableList<Chat> chats;
    // Chats without their messages, which getChatWithoutMessages() has requested. No view shows them.
    ObservableList<Chat> privatChats;

    // The colours of the messages that this participant sends.
    Field<QRgb> fontColor{this, "fontColor", MessageVO::DEFAULT_FONT_COLOR};
    Field<QRgb> backgroundColor{this, "backgroundColor", MessageVO::DEFAULT_BACKGROUND_COLOR};

    // The id of the chat that the web client's window shows.
    Field<QString> currentChat{this, "currentChat"};

    Drafts drafts;
    // Clears the drafts when the next room begins, even if it is the same room.
    void forgetDrafts() { m_room.clear(); }

    ChatSettings settings;
    QString getModeration() const { return settings.moderation; }

    ChatPointer getChatById(const QString &chatId) const;
    ChatPointer getPrivatChatById(const QString &chatId) const;
    std::shared_ptr<PrivateChat> getPrivateChatByUserId(const QString &userId) const;
    std::vector<std::shared_ptr<UserChat>> getUserChats() const;
    bool isPublicChat(const QString &chatId) const;

    // A chat that is in the list already is replaced in its place. The first call also completes the module's
    // first data.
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
    // Writes the names into the messages and the private chats of these participants. The keys are their ids.
    void updateMessageSender(const QHash<QString, QString> &names);

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

private:
    QString m_room;
};

} // namespace palvant::chat
