#include "modules/chat/ChatModel.h"

namespace palvant::chat {

namespace {

ChatPointer find(const ObservableList<Chat> &chats, const QString &chatId) {
    return chats.find([&](const Chat &chat) { return chat.id == chatId; });
}

} // namespace

ChatModel::ChatModel() {
    ParamsReader::registerAbstractClass<Chat>();
}

ChatPointer ChatModel::getChatById(const QString &chatId) const {
    return find(chats, chatId);
}

ChatPointer ChatModel::getPrivatChatById(const QString &chatId) const {
    return find(privatChats, chatId);
}

std::shared_ptr<PrivateChat> ChatModel::getPrivateChatByUserId(const QString &userId) const {
    return std::dynamic_pointer_cast<PrivateChat>(chats.find([&](const Chat &chat) {
        const auto *one = dynamic_cast<const PrivateChat *>(&chat);
        return one && one->hasUser(userId);
    }));
}

std::vector<std::shared_ptr<UserChat>> ChatModel::getUserChats() const {
    std::vector<std::shared_ptr<UserChat>> found;
    for (const ChatPointer &chat : chats) {
        if (const auto one = std::dynamic_pointer_cast<UserChat>(chat))
            found.push_back(one);
    }
    return found;
}

bool ChatModel::isPublicChat(const QString &chatId) const {
    const ChatPointer chat = getChatById(chatId);
    return chat && chat->type == ChatTypes::PUBLIC;
}

void ChatModel::addChats(const std::vector<ChatPointer> &added) {
    for (const ChatPointer &chat : added) {
        const qsizetype place = chats.indexOf(getChatById(chat->id));
        if (place >= 0)
            chats.replace(place, chat);
        else
            chats.insert(chat->type == ChatTypes::PUBLIC ? 0 : chats.size(), chat);
        if (!initialized || (place >= 0 && chat->id == currentChat))
            chat->makeActive = true;
    }
    initializeComplete();
}

void ChatModel::updateChats(const std::vector<ChatPointer> &changed) {
    for (const ChatPointer &chat : changed) {
        const ChatPointer held = getChatById(chat->id);
        if (!held)
            continue;
        if (held->type == chat->type)
            held->update(*chat);
        else
            chats.replace(chats.indexOf(held), chat);
    }
}

void ChatModel::deleteChat(const QString &chatId) {
    if (const ChatPointer chat = getChatById(chatId))
        chats.remove(chat);
}

void ChatModel::deleteChats(const std::vector<ChatPointer> &deleted) {
    for (const ChatPointer &chat : deleted)
        deleteChat(chat->id);
}

void ChatModel::clearChats(const QStringList &chatIds) {
    for (const QString &chatId : chatIds) {
        if (const ChatPointer chat = getChatById(chatId))
            chat->clearMessages();
    }
}

void ChatModel::removeQuestionsChat() {
    if (const ChatPointer chat = chats.find([](const Chat &one) { return one.type == ChatTypes::QUESTIONS; }))
        chats.remove(chat);
}

void ChatModel::addMessages(const std::vector<MessagePointer> &added) {
    for (auto next = added.begin(); next != added.end();) {
        const auto first = next;
        const QString chatId = (*first)->chatId;
        next = std::find_if(first, added.end(),
                            [&](const MessagePointer &message) { return message->chatId != chatId; });
        if (const ChatPointer chat = getChatById(chatId))
            chat->addMessages({first, next});
    }
}

void ChatModel::updateMessages(const std::vector<MessagePointer> &changed) {
    for (const MessagePointer &message : changed) {
        if (const ChatPointer chat = getChatById(message->chatId))
            chat->updateMessage(*message);
    }
}

void ChatModel::deleteMessages(const std::vector<MessagePointer> &deleted) {
    for (const MessagePointer &message : deleted) {
        if (const ChatPointer chat = getChatById(message->chatId))
            chat->deleteMessage(message->messageId);
    }
}

void ChatModel::updateMessageSender(const QHash<QString, QString> &names) {
    for (const ChatPointer &chat : chats) {
        for (const MessagePointer &message : chat->messages) {
            if (const auto name = names.constFind(message->userId); name != names.cend())
                message->userName = *name;
        }
        if (auto *one = dynamic_cast<PrivateChat *>(chat.get()))
            one->rename(names);
    }
}

void ChatModel::setParams(const QVariantMap &params) {
    BasicModel::setParams(params);
    const QString room = param("serverAddress") + ' ' + param("roomName");
    if (std::exchange(m_room, room) != room)
        drafts = {};
}

void ChatModel::clearModel() {
    BasicModel::clearModel();
    chats.clear();
    settings.clearInit();
}

} // namespace palvant::chat
