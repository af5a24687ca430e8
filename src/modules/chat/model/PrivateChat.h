#pragma once

#include "modules/chat/model/Chat.h"

namespace palvant::chat {

// A member of a private chat.
struct MessageUserVO final : PlainRecord<MessageUserVO, IConvertable> {
    QString id;
    QString name;
    auto fields() { return std::tie(id, name); }
};

// Between two participants.
class PrivateChat final : public Chat {
public:
    PrivateChat() : Chat(ChatTypes::PRIVATE) {}

    Field<std::vector<std::shared_ptr<MessageUserVO>>> users{this, "users"};
    // The own id, where this client opened the chat.
    QString ownerId;

    bool hasUser(const QString &userId) const;
    // The one who is not the own user; empty when there is none.
    QString getInterlocutorId() const { return interlocutor().id; }
    QString getInterlocutorName() const { return interlocutor().name; }

    QString label() const override { return getInterlocutorName(); }
    QString reader() const override { return readerOf(getInterlocutorId()); }
    // The same for a participant whose private chat isn't open yet.
    static QString readerOf(const QString &userId) { return "user " + userId; }
    bool closable() const override { return true; }

    void update(const Chat &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    MessageUserVO interlocutor() const;
};

} // namespace palvant::chat
