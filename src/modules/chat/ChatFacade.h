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

// Nothing is sent for an empty text. What is sent shows when the server brings it.
void sendMessage(const QString &chatId, const QString &text);
void addPrivateMessage(const QString &userId, const QString &text);
void updateMessage(const chat::MessageVO &message);
void deleteMessage(const chat::MessageVO &message);
// The messages and resources of these participants take the names that they have now.
void updateSenderName(const std::vector<std::shared_ptr<userslist::UserVO>> &users);

void setChatModeration(const QString &moderation, const ExtendedResponder &responder = {});
QString getChatModeration();
void chatClearPublicChats();
void chatRemoveQuestionsChat(); // here alone
void chatForgetDrafts();        // once this room has been left

void chatCreateUserChat(const chat::UserChat &chat);
void chatEditUserChat(chat::UserChat &chat);
void chatDeleteUserChat(const QString &chatId);

// Has the views select the private chat with that participant, once it is there.
void openPrivateChat(const QString &userId);
// The chat, if it is known; otherwise none, and the responder gets the server's answer.
std::shared_ptr<chat::Chat> getChatWithoutMessages(const QString &chatId, const ExtendedResponder &responder);
void addPrivatChat(const std::shared_ptr<chat::Chat> &chat);
std::shared_ptr<chat::Chat> chatGetPrivateChatByUserId(const QString &userId);

bool isPublicChat(const QString &chatId);
ObservableList<chat::Chat> &chatGetAllChats();
void addChats(const std::vector<std::shared_ptr<chat::Chat>> &chats);
void deleteChats(const std::vector<std::shared_ptr<chat::Chat>> &chats); // here alone

} // namespace PVAPI

namespace ModelsFacade {

chat::ChatSettings &getChatSettings();
QString getChatFont();
void setChatFont(const QString &name);
int getChatFontSize();
void setChatFontSize(int size);

} // namespace ModelsFacade

} // namespace palvant
