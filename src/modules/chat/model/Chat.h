#pragma once

#include "lib/records/ObservableList.h"
#include "modules/chat/model/MessageVO.h"

namespace palvant::chat {

// How the server names the kinds of chats.
struct ChatTypes {
    static inline const QString PUBLIC = "org.zelvora.palvant.modules.chat.model.Chat";
    static inline const QString PRIVATE = "org.zelvora.palvant.modules.chat.model.PrivateChat";
    static inline const QString USER = "org.zelvora.palvant.modules.chat.model.UserChat";
    static inline const QString QUESTIONS = "org.zelvora.palvant.modules.chat.model.QuestionsChat";
};

// The public chat of the room, and what all kinds of chats have in common.
class Chat : public WireRecord {
public:
    static constexpr qsizetype MAX_VISIBLE_MESSAGES = 100;

    explicit Chat(const QString &type = ChatTypes::PUBLIC) : type(this, "type", type) {}
    // An empty chat of that kind; a public one for an unknown kind.
    static std::shared_ptr<Chat> getSybclassByType(const QString &type);

    Field<QString> type;
    Field<QString> id{this, "id"};
    // Asks the views to select this chat. The one that does so clears it.
    Field<bool> makeActive{this, "makeActive"};

    // In the order in which they came.
    ObservableList<MessageVO> messages;

    // What participants call it, in the language of the moment.
    virtual QString label() const;
    // Who reads what is written here, for texts that are still being written.
    virtual QString reader() const { return "chat " + id; }
    // Whether the participant may close its tab.
    virtual bool closable() const { return false; }

    // The oldest ones go when there are too many.
    void addMessages(const std::vector<std::shared_ptr<MessageVO>> &added);
    std::shared_ptr<MessageVO> getMessageById(const QString &messageId) const;
    // Somebody else's that wasn't announced to the participant yet, who may see it.
    bool hasNews() const;
    void updateMessage(const MessageVO &message);
    void deleteMessage(const QString &messageId);
    void clearMessages() { messages.clear(); }

    // Takes over what another chat of the same kind says of itself. Without messages there, it keeps its own.
    virtual void update(const Chat &other);

    // A chat never sends its messages.
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return label(); }
};

class QuestionsChat final : public Chat {
public:
    QuestionsChat() : Chat(ChatTypes::QUESTIONS) {}

    QString label() const override;
};

} // namespace palvant::chat
