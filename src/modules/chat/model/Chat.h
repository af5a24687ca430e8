#pragma once

#include "lib/records/ObservableList.h"
#include "modules/chat/model/MessageVO.h"

namespace palvant::chat {

// The server's names for the kinds of chats.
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
    // Returns an empty chat of this kind, or an empty public chat if the kind is unknown.
    static std::shared_ptr<Chat> getSybclassByType(const QString &type);

    Field<QString> type;
    Field<QString> id{this, "id"};
    // Asks the views to select this chat. The view that selects it sets this back to false.
    Field<bool> makeActive{this, "makeActive"};

    // In the order in which they came.
    ObservableList<MessageVO> messages;

    // The name that participants see, in the current language.
    virtual QString label() const;
    // A key for the people who read this chat. Drafts are kept under it.
    virtual QString reader() const { return "chat " + id; }
    // Whether the participant may close the tab of this chat.
    virtual bool closable() const { return false; }

    // Adds the messages at the end. If there are more than MAX_VISIBLE_MESSAGES then, the oldest ones are
    // removed.
    void addMessages(const std::vector<std::shared_ptr<MessageVO>> &added);
    std::shared_ptr<MessageVO> getMessageById(const QString &messageId) const;
    // Whether there is a new message of another participant that has not been announced yet. Hidden messages
    // don't count.
    bool hasNews() const;
    void updateMessage(const MessageVO &message);
    void deleteMessage(const QString &messageId);
    void clearMessages() { messages.clear(); }

    // Copies the fields of another chat of the same kind. If that chat has no messages, this one keeps its
    // own.
    virtual void update(const Chat &other);

    // Writes the chat without its messages.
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
