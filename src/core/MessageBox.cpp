#include "core/MessageBox.h"

#include "core/PlayerType.h"
#include "lib/popups/MobileAlertEX.h"

namespace palvant {

AlertEX *openMessageBox(const QString &message, const QString &title, bool modal,
                        const AlertEX::CloseHandler &closeHandler,
                        const std::optional<QStringList> &buttons) {
    const auto show = PlayerType::isMobile() ? &MobileAlertEX::show : &AlertEX::show;
    return show(message, title, modal, closeHandler, buttons, {}, {});
}

} // namespace palvant
