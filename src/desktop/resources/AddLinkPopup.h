#pragma once

#include "desktop/FormDialog.h"

namespace palvant {
class RoundedTextInput;
}

namespace palvant::desktop {

// The dialog that adds a link to the room.
class AddLinkPopup final : public FormDialog {
    Q_OBJECT

public:
    // Everybody sees a shared link at once.
    explicit AddLinkPopup(bool shared);

private:
    void confirm() override;

    const bool m_shared;
    bool m_hasOwnName = false;
    RoundedTextInput *const link;
    RoundedTextInput *const userLinkName;
};

} // namespace palvant::desktop
