#include "desktop/permissions/OwnLoss.h"

#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"

namespace palvant::desktop {

void confirmOwnLoss(const QString &what, const std::function<void()> &act) {
    permissions::allow(AlertEX::show({.message = text("permissions", what + "Message"),
                                      .title = text("permissions", what + "Title"),
                                      .buttons = AlertEX::OK | AlertEX::CANCEL,
                                      .okLabel = text("permissions", what + "Button"),
                                      .cancelLabel = text("permissions", "btnCancel"),
                                      .nextStep = AlertEX::CANCEL,
                                      .okHandler = act}),
                       {permissions::PermissionVO::ROOM_ADMINISTRATION});
}

} // namespace palvant::desktop
