#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

// What the modules ask of the phone's shell: where to go.
class MobileEvent final : public BasicEvent {
public:
    static inline const QString PERSONAL_DATA_FORM_OPEN = "mobileEventPersonalDataFormOpen";
    static inline const QString PERSONAL_DATA_FORM_CLOSE = "mobileEventPersonalDataFormClose";
    static inline const QString AUTHORIZATION_VIEW_ADD = "mobileEventAuthorizationViewAdd";
    static inline const QString AUTHORIZATION_VIEW_REMOVE = "mobileEventAuthorizationViewRemove";
    static inline const QString SHOW_SHARE = "mobileEventShowShare";
    static inline const QString LOGIN_ERROR = "mobileEventLoginError";

    explicit MobileEvent(const QString &type) : BasicEvent(type) {}
};

} // namespace palvant
