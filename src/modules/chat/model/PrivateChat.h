#pragma once

#include "modules/chat/model/Chat.h"

namespace palvant::chat {

// A member of a private chat.
struct MessageUserVO final : PlainRecord<MessageUserVO, IConvertable> {
    QString id;
    QString name;
    auto fields() { return std::tie(id, name); }
};

// A chat between two participants.
class PrivateChat final : public Chat {
public:
    PrivateChat() : Chat(ChatTypes::PRIVATE) {}

    Field<std::vector<std::shared_ptr<MessageUserVO>>> users{this, "users"};
    // The participant's own id if this client has opened the chat; otherwise empty.
    QString ownerId;

    bool hasUser(const QString &userId) const;
    // The other member of the chat, or an empty text if there is no other.
    QString getInterlocutorId() const { return interlocutor().id; }
    QString getInterlocutorName() const { return interlocutor().name; }

    QString label() const override { return getInterlocutorName(); }
    QString reader() const override { return readerOf(getInterlocutorId()); }
    // What reader() will return when the private chat with this participant is open.
    static QString readerOf(const QString &userId) { return "user " + userId; }
    bool closable() const override { return true; }

    // Gives the members their new names. The names are found by the members' ids.
    void rename(const QHash<QString, QString> &names);
    void update(const Chat &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    MessageUserVO interlocutor() const;
};

} // namespace palvant::chat
