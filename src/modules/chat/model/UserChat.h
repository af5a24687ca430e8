#pragma once

#include "modules/chat/model/Chat.h"

namespace palvant::chat {

// A chat that a moderator has made for some roles.
class UserChat final : public Chat {
public:
    // How the lists name participants who have rights of their own, and no role.
    static inline const QString INDIVIDUAL_ROLE = "-1";

    UserChat() : Chat(ChatTypes::USER) {}

    Field<QString> name{this, "name"};
    Field<QStringList> viewRoles{this, "viewRoles"};
    Field<QStringList> writeRoles{this, "writeRoles"};

    // By the own user's role of the moment.
    bool canWrite() const;
    QString label() const override { return name; }

    void update(const Chat &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
};

} // namespace palvant::chat
