#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::personaldata {
class Profile;
}

namespace palvant::desktop {

// A window with the profile of another participant.
class UserInfo final : public PopupGroupExtended {
    Q_OBJECT

public:
    UserInfo(const std::shared_ptr<personaldata::Profile> &profile, const QString &userId);

private:
    void localeChanged();

    const QString m_userId;
};

} // namespace palvant::desktop
