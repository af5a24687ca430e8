#include "modules/chat/ChatFacade.h"

#include "modules/chat/ChatModule.h"
#include "modules/resources/ResourceModule.h"

namespace palvant {

using namespace chat;

static ChatController &controller() {
    return *ChatModule::getInstance().controller();
}

static ChatModel &model() {
    return *ChatModule::getInstance().model();
}

void PVAPI::sendMessage(const QString &chatId, const QString &text) {
    controller().chatSay(chatId, text);
}

void PVAPI::addPrivateMessage(const QString &userId, const QString &text) {
    controller().addPrivateMessage(userId, text);
}

void PVAPI::updateMessage(const MessageVO &message) {
    controller().updateMessage(message);
}

void PVAPI::deleteMessage(const MessageVO &message) {
    controller().deleteMessage(message);
}

void PVAPI::updateSenderName(const QHash<QString, QString> &names) {
    resources::ResourceModule::getInstance().model()->updateResourceSender(names);
    model().updateMessageSender(names);
}

void PVAPI::setChatModeration(const QString &moderation, const ExtendedResponder &responder) {
    controller().setModeration(moderation, responder);
}

QString PVAPI::getChatModeration() {
    return model().getModeration();
}

void PVAPI::chatClearPublicChats() {
    controller().clearPublicChats();
}

void PVAPI::chatRemoveQuestionsChat() {
    model().removeQuestionsChat();
}

void PVAPI::chatForgetDrafts() {
    model().forgetDrafts();
}

void PVAPI::chatCreateUserChat(const UserChat &chat) {
    controller().createUserChat(chat);
}

void PVAPI::chatEditUserChat(UserChat &chat) {
    controller().editUserChat(chat);
}

void PVAPI::chatDeleteUserChat(const QString &chatId) {
    controller().deleteUserChat(chatId);
}

void PVAPI::openPrivateChat(const QString &userId) {
    controller().openPrivateChat(userId);
}

std::shared_ptr<Chat> PVAPI::getChatWithoutMessages(const QString &chatId,
                                                    const ExtendedResponder &responder) {
    return controller().getChatWithoutMessages(chatId, responder);
}

void PVAPI::addPrivatChat(const std::shared_ptr<Chat> &chat) {
    model().addPrivatChat(chat);
}

std::shared_ptr<Chat> PVAPI::chatGetPrivateChatByUserId(const QString &userId) {
    return model().getPrivateChatByUserId(userId);
}

bool PVAPI::isPublicChat(const QString &chatId) {
    return model().isPublicChat(chatId);
}

ObservableList<Chat> &PVAPI::chatGetAllChats() {
    return model().chats;
}

void PVAPI::addChats(const std::vector<std::shared_ptr<Chat>> &chats) {
    model().addChats(chats);
}

void PVAPI::deleteChats(const std::vector<std::shared_ptr<Chat>> &chats) {
    model().deleteChats(chats);
}

ChatSettings &ModelsFacade::getChatSettings() {
    return model().settings;
}

QString ModelsFacade::getChatFont() {
    return getChatSettings().fontName;
}

void ModelsFacade::setChatFont(const QString &name) {
    getChatSettings().fontName = name;
}

int ModelsFacade::getChatFontSize() {
    return getChatSettings().fontSize;
}

void ModelsFacade::setChatFontSize(int size) {
    getChatSettings().fontSize = size;
}

} // namespace palvant
