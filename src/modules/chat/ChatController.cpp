#include "modules/chat/ChatController.h"

#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::chat {

namespace {

template<class Kind>
std::vector<std::shared_ptr<Kind>> readAll(const QVariantList &values) {
    return ParamsReader(values).readArray<Kind>();
}

ChatPointer readChat(const QVariantList &values) {
    return ParamsReader(values).readObject<Chat>();
}

} // namespace

ChatController::ChatController(std::shared_ptr<ChatModel> model)
    : Controller(ModulesNames::CHAT, "org.zelvora.palvant.modules.chat.ChatController", std::move(model)) {
    callback("addMessages", &ChatController::addMessages);
    callback("updateMessages", &ChatController::updateMessages);
    callback("deleteMessages", &ChatController::deleteMessages);
    callback("addChats", &ChatController::addChats);
    callback("addChat", &ChatController::addChat);
    callback("updateChats", &ChatController::updateChats);
    callback("updateChat", &ChatController::updateChat);
    callback("updateQuestionsChat", &ChatController::addChat);
    callback("deleteChats", &ChatController::deleteChats);
    callback("removeChat", &ChatController::removeChat);
    callback("removeChats", &ChatController::removeChats);
    callback("clearChats", &ChatController::clearChats);
    callback("setChatSettings", &ChatController::setChatSettings);
}

void ChatController::getData() {
    switch (PlayerType::type()) {
    case PlayerType::WEB:
        requestChats("getClientChats");
        requestSettings();
        break;
    case PlayerType::MOBILE:
        requestChats("getClientChats");
        break;
    case PlayerType::ONLINE_REPLAY:
    case PlayerType::OFFLINE_REPLAY:
    case PlayerType::SERVER_RECORD:
        requestChats("getPublicChats");
        requestSettings();
        break;
    }
}

void ChatController::requestChats(const QString &command) {
    requestSecretRecords(command, {}, [this](ParamsReader &in) { model()->addChats(in.readArray<Chat>()); });
}

void ChatController::requestSettings() {
    requestRecords("getChatsSettings", {}, [this](ParamsReader &in) {
        model()->settings.update(*in.readObject<ChatSettings>());
        showWaitingMessages();
    });
}

// Where messages wait until a moderator shows them, moderators have to see them.
void ChatController::showWaitingMessages() {
    ChatSettings &settings = model()->settings;
    if (PlayerType::isWeb() && settings.moderation == ChatSettings::PREMODERATION)
        settings.mode = ChatSettings::MODE_MODERATION;
}

void ChatController::chatSay(const QString &chatId, const QString &text) {
    if (text.isEmpty())
        return;
    MessageVO message;
    message.chatId = chatId;
    message.message = text;
    message.fontColor = model()->fontColor;
    message.backgroundColor = model()->backgroundColor;
    const ChatPointer chat = model()->getChatById(chatId);
    send("chatSay", {secret(toArgument(message))}, chat ? chat->reader() : QString(), text);
}

void ChatController::addPrivateMessage(const QString &userId, const QString &text) {
    if (text.isEmpty())
        return;
    MessageVO message;
    message.message = text;
    send("addPrivateMessage", {secret(toArgument(message)), userId}, PrivateChat::readerOf(userId), text);
}

// A line may have been dead for some seconds before this is noticed. What was written then must not be lost.
void ChatController::send(const QString &command, const QVariantList &arguments, const QString &reader,
                          const QString &text) {
    remoteCall(command, arguments, {}, [this, reader, text](const QVariant &) {
        QString &draft = model()->drafts.texts[reader];
        draft += (draft.isEmpty() ? "" : "\n") + text;
        emit notSent(reader);
    });
}

void ChatController::updateMessage(const MessageVO &message) {
    remoteCall("updateMessage", {secret(toArgument(message))});
}

void ChatController::deleteMessage(const MessageVO &message) {
    remoteCall("deleteMessage", {secret(toArgument(message))});
}

void ChatController::setModeration(const QString &moderation, const ExtendedResponder &responder) {
    remoteCall("setModeration", {moderation}, responder.result, responder.status);
}

void ChatController::clearPublicChats() {
    remoteCall("clearPublicChats");
}

void ChatController::archivateChats() {
    remoteCall("archivatePublicChats");
}

void ChatController::createUserChat(const UserChat &chat) {
    remoteCall("addUserChat", {secret(toArgument(chat))});
}

void ChatController::editUserChat(UserChat &chat) {
    chat.clearMessages();
    remoteCall("updateUserChat", {secret(toArgument(chat))});
}

void ChatController::deleteUserChat(const QString &chatId) {
    remoteCall("removeUserChat", {chatId});
}

void ChatController::openPrivateChat(const QString &userId) {
    if (const auto held = model()->getPrivateChatByUserId(userId)) {
        held->makeActive = true;
        emit privateChatOpened(held);
        return;
    }
    requestSecretRecords(
        "getPrivateChat", {userId},
        [this](ParamsReader &in) {
            const auto chat = std::make_shared<PrivateChat>();
            chat->read(in);
            chat->ownerId = ModelsFacade::getOwnUserId();
            chat->makeActive = true;
            model()->addChats({chat});
            emit privateChatOpened(chat);
        },
        [this, userId](const QVariant &) { emit privateChatRefused(userId); });
}

ChatPointer ChatController::getChatWithoutMessages(const QString &chatId,
                                                   const ExtendedResponder &responder) {
    ChatPointer held = model()->getPrivatChatById(chatId);
    if (!held)
        remoteCall("getChatWithoutMessages", {chatId}, responder.result, responder.status);
    return held;
}

// A message can belong to a chat that isn't in the list: another participant has just begun a private chat,
// or the participant has closed its tab. Then the whole chat is requested.
void ChatController::addMessages(const Secret<QVariantList> &messages) {
    if (!model()->initialized)
        return;
    std::vector<MessagePointer> held;
    for (const MessagePointer &message : readAll<MessageVO>(messages)) {
        if (model()->getChatById(message->chatId)) {
            message->novel = true;
            held.push_back(message);
            continue;
        }
        requestSecretRecords("getChat", {message->chatId()},
                             [this, id = message->messageId()](ParamsReader &in) {
                                 const ChatPointer chat = in.readObject<Chat>();
                                 if (const MessagePointer novel = chat->getMessageById(id))
                                     novel->novel = true;
                                 model()->addChats({chat});
                             });
    }
    model()->addMessages(held);
}

void ChatController::updateMessages(const Secret<QVariantList> &messages) {
    model()->updateMessages(readAll<MessageVO>(messages));
}

void ChatController::deleteMessages(const Secret<QVariantList> &messages) {
    model()->deleteMessages(readAll<MessageVO>(messages));
}

void ChatController::addChats(const Secret<QVariantList> &chats) {
    model()->addChats(readAll<Chat>(chats));
}

void ChatController::addChat(const Secret<QVariantList> &chat) {
    model()->addChats({readChat(chat)});
}

void ChatController::updateChats(const Secret<QVariantList> &chats) {
    model()->updateChats(readAll<Chat>(chats));
}

void ChatController::updateChat(const Secret<QVariantList> &chat) {
    model()->updateChats({readChat(chat)});
}

void ChatController::deleteChats(const Secret<QVariantList> &chats) {
    model()->deleteChats(readAll<Chat>(chats));
}

void ChatController::removeChat(const QString &chatId) {
    model()->deleteChat(chatId);
}

void ChatController::removeChats(const QVariantList &chatIds) {
    for (const QString &chatId : ParamsReader(chatIds).readTexts())
        model()->deleteChat(chatId);
}

void ChatController::clearChats(const QVariantList &chatIds) {
    model()->clearChats(ParamsReader(chatIds).readTexts());
}

void ChatController::setChatSettings(const QVariantList &settings) {
    const QString moderation = ParamsReader(settings).readObject<ChatSettings>()->moderation;
    if (model()->settings.moderation == moderation) // the moderator may have chosen another view meanwhile
        return;
    model()->settings.moderation = moderation;
    showWaitingMessages();
}

} // namespace palvant::chat
