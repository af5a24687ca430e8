#pragma once

#include "room/Module.h"

namespace palvant::room {

struct Message {
    QString id;
    bool hidden = false;
    QString chatId;
    QString text;
    QString fontColor = "5000268";
    QString backgroundColor = "16777215";
    QString time = "0"; // milliseconds since 1970
    QString userId;
    QString userName;
    auto fields() {
        return std::tie(id, hidden, chatId, text, fontColor, backgroundColor, time, userId, userName);
    }
};

struct Member {
    QString id;
    QString name;
    auto fields() { return std::tie(id, name); }
};

// A chat. Its type decides which fields are sent after the messages.
struct Conversation {
    static inline const QString PUBLIC = "org.zelvora.palvant.modules.chat.model.Chat";
    static inline const QString PRIVATE = "org.zelvora.palvant.modules.chat.model.PrivateChat";
    static inline const QString USER = "org.zelvora.palvant.modules.chat.model.UserChat";
    static inline const QString QUESTIONS = "org.zelvora.palvant.modules.chat.model.QuestionsChat";

    QString type = PUBLIC;
    QString id;
    std::vector<Message> messages{};
    // only in a user chat
    QString name{};
    std::vector<QString> viewRoles{};
    std::vector<QString> writeRoles{};
    // only in a private chat
    std::vector<Member> members{};

    void read(ParamsReader &in);
    void write(ParamsReader &out) const;
};

struct ChatSettings {
    QString moderation = "postModeration";
    QString mode = "view";
    bool showTime = true;
    bool showSmiles = true;
    QString notifications = "soundAndVisual";
    int fontSize = 11;
    QString fontName = "Verdana";
    auto fields() {
        return std::tie(moderation, mode, showTime, showSmiles, notifications, fontSize, fontName);
    }
};

// Everybody who sees a chat gets all its messages, also the hidden ones: hiding them is up to the clients.
class Chat : public Module {
public:
    static inline const QString EVERYBODY = "public";

    explicit Chat(Room &room);

    // A participant writes a message: to everybody in a chat, or to one person.
    Message say(const QString &userId, const QString &text, const QString &chatId = EVERYBODY);
    Message whisper(const QString &userId, const QString &text, const QString &toUserId);

    // Opens another chat, and tells everybody who may see it.
    void open(const Conversation &conversation);
    const Conversation *find(const QString &chatId) const;
    // Calls a function that changes the role of a participant. Some chats are only for certain roles, so this
    // opens and closes chats for the participant.
    void changeViewer(const QString &userId, const std::function<void()> &change);

private:
    std::vector<Conversation> getClientChats(Client &client);
    std::vector<Conversation> getPublicChats(Client &client);
    ChatSettings getChatsSettings(Client &client);
    Conversation getPrivateChat(Client &client, const QString &userId);
    Conversation getChat(Client &client, const QString &chatId);
    Conversation getChatWithoutMessages(Client &client, const QString &chatId);
    std::vector<Message> getLastPersonMessages(Client &client);

    void chatSay(Client &client, const Message &message);
    void addPrivateMessage(Client &client, const Message &message, const QString &toUserId);
    void updateMessage(Client &client, const Message &message);
    void deleteMessage(Client &client, const Message &message);
    void setModeration(Client &client, const QString &moderation);
    void clearPublicChats(Client &client);

    void addUserChat(Client &client, const Conversation &conversation);
    void updateUserChat(Client &client, const Conversation &conversation);
    void removeUserChat(Client &client, const QString &chatId);

    Conversation &chat(const QString &id);
    Conversation &privateChat(const QString &first, const QString &second);
    bool sees(const QString &userId, const Conversation &conversation) const;
    Message deliver(Message message, const QString &userId);
    void callViewers(const Conversation &conversation, const QString &command, const QVariant &argument);

    std::vector<Conversation> m_chats;
    ChatSettings m_settings;
    int m_lastId = 0;
};

} // namespace palvant::room
