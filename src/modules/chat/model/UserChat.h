#pragma once

#include "modules/chat/model/Chat.h"

namespace palvant::chat {

// A chat that a moderator has made for some roles.
class UserChat final : public Chat {
public:
    // Stands in the lists of roles for all participants who have individual rights instead of a role.
    static inline const QString INDIVIDUAL_ROLE = "-1";

    UserChat() : Chat(ChatTypes::USER) {}

    Field<QString> name{this, "name"};
    Field<QStringList> viewRoles{this, "viewRoles"};
    Field<QStringList> writeRoles{this, "writeRoles"};

    // Whether the participant's current role may write here.
    bool canWrite() const;
    QString label() const override { return name; }

    void update(const Chat &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
};

} // namespace palvant::chat
