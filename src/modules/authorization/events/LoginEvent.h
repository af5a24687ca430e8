#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant::authorization {

// Asks to open the connection to the room, for a participant whom the portal has checked, or for a guest.
class LoginEvent final : public BasicEvent {
public:
    static inline const QString LOGIN = "login";

    explicit LoginEvent(bool anonym = false, QString webPass = "")
        : BasicEvent(LOGIN), anonym(anonym), webPass(std::move(webPass)) {}

    const bool anonym;
    const QString webPass; // the event password that a guest has typed
};

} // namespace palvant::authorization
