#include "room/modules/Chat.h"

#include "room/Room.h"

#include <QDateTime>

namespace palvant::room {

void Conversation::read(ParamsReader &in) {
    take(in, type);
    take(in, id);
    take(in, messages);
    if (type == USER) {
        take(in, name);
        take(in, viewRoles);
        take(in, writeRoles);
    } else if (type == PRIVATE) {
        take(in, members);
    }
}

void Conversation::write(ParamsReader &out) const {
    put(out, type);
    put(out, id);
    put(out, messages);
    if (type == USER) {
        put(out, name);
        put(out, viewRoles);
        put(out, writeRoles);
    } else if (type == PRIVATE) {
        put(out, members);
    }
}

Chat::Chat(Room &room) : Module(room, "chat"), m_chats{{.type = Conversation::PUBLIC, .id = EVERYBODY}} {
    on("getClientChats", &Chat::getClientChats);
    on("getPublicChats", &Chat::getPublicChats);
    on("getChatsSettings", &Chat::getChatsSettings);
    on("getPrivateChat", &Chat::getPrivateChat);
    on("getChat", &Chat::getChat);
    on("getChatWithoutMessages", &Chat::getChatWithoutMessages);
    on("getLastPersonMessages", &Chat::getLastPersonMessages);
    on("chatSay", &Chat::chatSay);
    on("addPrivateMessage", &Chat::addPrivateMessage);
    on("updateMessage", &Chat::updateMessage);
    on("deleteMessage", &Chat::deleteMessage);
    on("setModeration", &Chat::setModeration);
    on("clearPublicChats", &Chat::clearPublicChats);
    on("addUserChat", &Chat::addUserChat);
    on("updateUserChat", &Chat::updateUserChat);
    on("removeUserChat", &Chat::removeUserChat);
    accept({"archivatePublicChats"});
}

// --- Speaking

Message Chat::say(const QString &userId, const QString &text, const QString &chatId) {
    return deliver({.chatId = chatId, .text = text}, userId);
}

Message Chat::whisper(const QString &userId, const QString &text, const QString &toUserId) {
    return deliver({.chatId = privateChat(userId, toUserId).id, .text = text}, userId);
}

void Chat::chatSay(Client &client, const Message &message) {
    deliver(message, client.userId);
}

void Chat::addPrivateMessage(Client &client, const Message &message, const QString &toUserId) {
    Message sent = message;
    sent.chatId = privateChat(client.userId, toUserId).id;
    deliver(sent, client.userId);
}

Message Chat::deliver(Message message, const QString &userId) {
    Conversation &target = chat(message.chatId);
    const Person *person = m_room.usersList.find(userId);
    message.id = QString("m%1").arg(++m_lastId);
    message.time = QString::number(QDateTime::currentMSecsSinceEpoch());
    message.userId = userId;
    message.userName = person ? person->name : "";
    message.hidden = m_settings.moderation == "preModeration" && target.type != Conversation::PRIVATE &&
                     !m_room.permissions.may(userId, "chatModerationPerm");
    target.messages.push_back(message);
    callViewers(target, "addMessages", values(std::vector{message}));
    return message;
}

// --- Moderation

void Chat::updateMessage(Client &, const Message &message) {
    Conversation &target = chat(message.chatId);
    const auto found = std::ranges::find(target.messages, message.id, &Message::id);
    if (found == target.messages.end())
        throw ArgumentError("no message " + message.id);
    *found = message;
    callViewers(target, "updateMessages", values(std::vector{message}));
}

void Chat::deleteMessage(Client &, const Message &message) {
    Conversation &target = chat(message.chatId);
    std::erase_if(target.messages, [&](const Message &held) { return held.id == message.id; });
    callViewers(target, "deleteMessages", values(std::vector{message}));
}

void Chat::setModeration(Client &, const QString &moderation) {
    if (moderation != "preModeration" && moderation != "postModeration")
        throw ArgumentError("no moderation " + moderation);
    m_settings.moderation = moderation;
    call("setChatSettings", {values(m_settings)});
}

void Chat::clearPublicChats(Client &) {
    std::vector<QString> cleared;
    for (Conversation &conversation : m_chats) {
        if (conversation.type != Conversation::PUBLIC)
            continue;
        conversation.messages.clear();
        cleared.push_back(conversation.id);
    }
    call("clearChats", {values(cleared)});
}

// --- Chats

std::vector<Conversation> Chat::getClientChats(Client &client) {
    std::vector<Conversation> seen;
    std::ranges::copy_if(m_chats, std::back_inserter(seen),
                         [&](const Conversation &conversation) { return sees(client.userId, conversation); });
    return seen;
}

std::vector<Conversation> Chat::getPublicChats(Client &) {
    std::vector<Conversation> all;
    std::ranges::copy_if(m_chats, std::back_inserter(all), [](const Conversation &conversation) {
        return conversation.type == Conversation::PUBLIC;
    });
    return all;
}

ChatSettings Chat::getChatsSettings(Client &) {
    return m_settings;
}

Conversation Chat::getPrivateChat(Client &client, const QString &userId) {
    return privateChat(client.userId, userId);
}

Conversation Chat::getChat(Client &, const QString &chatId) {
    return chat(chatId);
}

Conversation Chat::getChatWithoutMessages(Client &, const QString &chatId) {
    Conversation found = chat(chatId);
    found.messages.clear();
    return found;
}

std::vector<Message> Chat::getLastPersonMessages(Client &client) {
    std::vector<Message> all;
    for (const Conversation &conversation : getClientChats(client)) {
        if (conversation.type == Conversation::PRIVATE && !conversation.messages.empty())
            all.push_back(conversation.messages.back());
    }
    return all;
}

void Chat::open(const Conversation &conversation) {
    m_chats.push_back(conversation);
    callViewers(conversation, "addChat", values(conversation));
}

void Chat::addUserChat(Client &, const Conversation &conversation) {
    Conversation added = conversation;
    added.id = QString("c%1").arg(++m_lastId);
    open(added);
}

void Chat::updateUserChat(Client &, const Conversation &conversation) {
    Conversation &held = chat(conversation.id);
    const Conversation before = held;
    held = conversation;
    held.messages = before.messages;
    for (Client *client : m_room.clients()) {
        const bool saw = sees(client->userId, before);
        if (sees(client->userId, held))
            client->call(m_name, saw ? "updateChat" : "addChat", {values(held)});
        else if (saw)
            client->call(m_name, "removeChat", {held.id});
    }
}

void Chat::removeUserChat(Client &, const QString &chatId) {
    callViewers(chat(chatId), "removeChat", chatId);
    std::erase_if(m_chats, [&](const Conversation &conversation) { return conversation.id == chatId; });
}

const Conversation *Chat::find(const QString &chatId) const {
    const auto found = std::ranges::find(m_chats, chatId, &Conversation::id);
    return found == m_chats.end() ? nullptr : &*found;
}

void Chat::changeViewer(const QString &userId, const std::function<void()> &change) {
    std::vector<bool> before;
    for (const Conversation &conversation : m_chats)
        before.push_back(sees(userId, conversation));
    change();
    Client *client = m_room.clientOf(userId);
    for (std::size_t i = 0; client && i < m_chats.size(); ++i) {
        if (before[i] && !sees(userId, m_chats[i]))
            client->call(m_name, "removeChat", {m_chats[i].id});
        else if (!before[i] && sees(userId, m_chats[i]))
            client->call(m_name, "addChat", {values(m_chats[i])});
    }
}

Conversation &Chat::chat(const QString &id) {
    const auto found = std::ranges::find(m_chats, id, &Conversation::id);
    if (found == m_chats.end())
        throw ArgumentError("no chat " + id);
    return *found;
}

Conversation &Chat::privateChat(const QString &first, const QString &second) {
    const auto isTheirs = [&](const Conversation &conversation) {
        const auto has = [&](const QString &id) {
            return std::ranges::find(conversation.members, id, &Member::id) != conversation.members.end();
        };
        return conversation.type == Conversation::PRIVATE && has(first) && has(second);
    };
    if (const auto found = std::ranges::find_if(m_chats, isTheirs); found != m_chats.end())
        return *found;
    std::vector<Member> members;
    for (const QString &id : {first, second}) {
        const Person *person = m_room.usersList.find(id);
        if (!person)
            throw ArgumentError("no participant " + id);
        members.push_back({id, person->name});
    }
    m_chats.push_back(
        {.type = Conversation::PRIVATE, .id = QString("c%1").arg(++m_lastId), .members = members});
    return m_chats.back();
}

bool Chat::sees(const QString &userId, const Conversation &conversation) const {
    if (conversation.type == Conversation::PRIVATE)
        return std::ranges::find(conversation.members, userId, &Member::id) != conversation.members.end();
    if (conversation.type != Conversation::USER)
        return true;
    // Participants with permissions of their own have no role. In lists of roles, "-1" stands for them.
    const Person *person = m_room.usersList.find(userId);
    const QString role = !person || person->role.isEmpty() ? "-1" : person->role;
    return std::ranges::find(conversation.viewRoles, role) != conversation.viewRoles.end();
}

void Chat::callViewers(const Conversation &conversation, const QString &command, const QVariant &argument) {
    for (Client *client : m_room.clients()) {
        if (sees(client->userId, conversation))
            client->call(m_name, command, {argument});
    }
}

} // namespace palvant::room
