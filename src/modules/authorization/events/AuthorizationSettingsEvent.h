#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant::authorization {

// Asks the server to change who may sign in: see the names in AuthorizationModel.
class AuthorizationSettingsEvent final : public BasicEvent {
public:
    static inline const QString SET_PARAM = "authorizationSettingsEventSetParam";

    AuthorizationSettingsEvent(QString name, QString value)
        : BasicEvent(SET_PARAM), name(std::move(name)), value(std::move(value)) {}

    const QString name;
    const QString value;
};

} // namespace palvant::authorization
