#pragma once

#include "room/Module.h"

namespace palvant::room {

// Decides who may sign in. A host can change that with two settings.
class Authorization : public Module {
public:
    explicit Authorization(Room &room);

    // The password that guests have to enter. With an empty text, they need none.
    void setPassword(const QString &password);

    std::optional<MeetingServer::Refusal> refuse(Client &client) const;

private:
    QString m_password;
};

} // namespace palvant::room
