#pragma once

#include "core/connection/ExtendedResponder.h"
#include "lib/records/ObservableList.h"

namespace palvant {

namespace chat {
class Chat;
class ChatSettings;
class MessageVO;
class UserChat;
} // namespace chat

namespace userslist {
class UserVO;
}

namespace PVAPI {

// These four only send to the server; the views change when the server answers. An empty text is not sent.
void sendMessage(const QString &chatId, const QString &text);
void addPrivateMessage(const QString &userId, const QString &text);
void updateMessage(const chat::MessageVO &message);
void deleteMessage(const chat::MessageVO &message);
// Writes the names into the messages and resources of these participants. The keys are their ids.
void updateSenderName(const QHash<QString, QString> &names);

void setChatModeration(const QString &moderation, const ExtendedResponder &responder = {});
QString getChatModeration();
void chatClearPublicChats();
void chatRemoveQuestionsChat(); // only in this client
void chatForgetDrafts();        // call it when the participant chooses to leave the room

void chatCreateUserChat(const chat::UserChat &chat);
void chatEditUserChat(chat::UserChat &chat);
void chatDeleteUserChat(const QString &chatId);

// See ChatController::openPrivateChat.
void openPrivateChat(const QString &userId);
// See ChatController::getChatWithoutMessages.
std::shared_ptr<chat::Chat> getChatWithoutMessages(const QString &chatId, const ExtendedResponder &responder);
void addPrivatChat(const std::shared_ptr<chat::Chat> &chat);
std::shared_ptr<chat::Chat> chatGetPrivateChatByUserId(const QString &userId);

bool isPublicChat(const QString &chatId);
ObservableList<chat::Chat> &chatGetAllChats();
void addChats(const std::vector<std::shared_ptr<chat::Chat>> &chats);
void deleteChats(const std::vector<std::shared_ptr<chat::Chat>> &chats); // only in this client

} // namespace PVAPI

namespace ModelsFacade {

chat::ChatSettings &getChatSettings();
QString getChatFont();
void setChatFont(const QString &name);
int getChatFontSize();
void setChatFontSize(int size);

} // namespace ModelsFacade

} // namespace palvant
