#pragma once

#include "lib/events/BasicEvent.h"

#include <QStringList>

namespace palvant::authorization {

// The server has refused the sign-in. When views get this notice, the message box about it is open already.
class AuthError final : public BasicEvent {
public:
    static inline const QString ERROR = "AuthErrorError";

    AuthError(bool toLogin, QString error, QStringList args)
        : BasicEvent(ERROR), toLogin(toLogin), error(std::move(error)), args(std::move(args)) {}

    const bool toLogin;  // the participant may try again
    const QString error; // the key of the texts
    const QStringList args;
};

} // namespace palvant::authorization
