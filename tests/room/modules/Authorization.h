#pragma once

#include "room/Module.h"

namespace palvant::room {

// Who may sign in, and the two settings that a host switches.
class Authorization : public Module {
public:
    explicit Authorization(Room &room);

    // Guests must know it; none when empty.
    void setPassword(const QString &password);

    std::optional<MeetingServer::Refusal> refuse(Client &client) const;

private:
    QString m_password;
};

} // namespace palvant::room
