#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant::authorization {

// Asks to open the connection to the room: as the one whom the portal has checked, or as a guest.
class LoginEvent final : public BasicEvent {
public:
    static inline const QString LOGIN = "login";

    explicit LoginEvent(bool anonym = false, QString webPass = "")
        : BasicEvent(LOGIN), anonym(anonym), webPass(std::move(webPass)) {}

    const bool anonym;
    const QString webPass; // that of the event, as a guest has typed it
};

} // namespace palvant::authorization
