#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::personaldata {
class Profile;
}

namespace palvant::desktop {

// The participant's own profile in a window, which closes when the server has accepted it.
class PersonalDataView final : public PopupGroupExtended {
    Q_OBJECT

public:
    explicit PersonalDataView(const std::shared_ptr<personaldata::Profile> &profile);
};

} // namespace palvant::desktop
