#pragma once

#include "lib/popups/AlertEX.h"

namespace palvant {

// The message box of the phone, closed when the participant leaves the room.
class MobileAlertEX final : public AlertEX {
    Q_OBJECT

public:
    static AlertEX *show(const QString &message, const QString &title = {}, bool modal = false,
                         const CloseHandler &closeHandler = {},
                         const std::optional<QStringList> &buttons = {},
                         const QString &defaultButtonFlag = {}, const QString &iconType = {});

protected:
    void closeAlert(const QString &flag) override;

private:
    MobileAlertEX();
};

} // namespace palvant
