#include "modules/chat/model/Chat.h"

#include "lib/texts/Resource.h"
#include "modules/chat/model/PrivateChat.h"
#include "modules/chat/model/UserChat.h"
#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::chat {

std::shared_ptr<Chat> Chat::getSybclassByType(const QString &type) {
    if (type == ChatTypes::PRIVATE)
        return std::make_shared<PrivateChat>();
    if (type == ChatTypes::USER)
        return std::make_shared<UserChat>();
    if (type == ChatTypes::QUESTIONS)
        return std::make_shared<QuestionsChat>();
    return std::make_shared<Chat>();
}

QString Chat::label() const {
    return text("chat", "global");
}

QString QuestionsChat::label() const {
    return text("chat", "questions");
}

void Chat::addMessages(const std::vector<std::shared_ptr<MessageVO>> &added) {
    messages.append(added);
    messages.removeAt(0, messages.size() - MAX_VISIBLE_MESSAGES);
}

std::shared_ptr<MessageVO> Chat::getMessageById(const QString &messageId) const {
    return messages.find([&](const MessageVO &message) { return message.messageId == messageId; });
}

bool Chat::hasNews() const {
    return messages.find([](const MessageVO &message) {
        return message.novel && !message.hidden && message.userId != ModelsFacade::getOwnUserId();
    }) != nullptr;
}

void Chat::updateMessage(const MessageVO &message) {
    if (const auto held = getMessageById(message.messageId))
        held->update(message);
}

void Chat::deleteMessage(const QString &messageId) {
    if (const auto held = getMessageById(messageId))
        messages.remove(held);
}

void Chat::update(const Chat &other) {
    type = other.type;
    id = other.id;
    if (other.messages.isEmpty())
        return;
    std::vector<std::shared_ptr<MessageVO>> theirs;
    for (const auto &message : other.messages)
        theirs.push_back(message);
    messages.assign(theirs);
}

void Chat::write(ParamsReader &out) const {
    out.writeString(type);
    out.writeString(id);
    out.writeInt(0);
}

void Chat::read(ParamsReader &in) {
    type = in.readString();
    id = in.readString();
    messages.clear();
    addMessages(in.readArray<MessageVO>());
}

} // namespace palvant::chat
