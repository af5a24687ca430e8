#include "lib/popups/MobileAlertEX.h"

#include "lib/popups/MobilePopUpManager.h"
#include "platform/widgets/RichText.h"
#include "platform/widgets/TouchScroll.h"

namespace palvant {

MobileAlertEX::MobileAlertEX() {
    MobilePopUpManager::follow(this);
    messageDisplay->setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
    scrollByTouch(messageDisplay);
}

AlertEX *MobileAlertEX::show(const QString &message, const QString &title, bool modal,
                             const CloseHandler &closeHandler, const std::optional<QStringList> &buttons,
                             const QString &defaultButtonFlag, const QString &iconType) {
    return present(new MobileAlertEX, message, title, modal, closeHandler, buttons, defaultButtonFlag,
                   iconType);
}

void MobileAlertEX::closeAlert(const QString &flag) {
    closeShade();
    AlertEX::closeAlert(flag);
}

} // namespace palvant
