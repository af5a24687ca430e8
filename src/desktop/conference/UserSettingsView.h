#pragma once

#include "desktop/controlpanel/SettingsView.h"

namespace palvant::desktop {

// The device settings of another participant, who has allowed the host to change them.
class UserSettingsView final : public SettingsView {
    Q_OBJECT

public:
    UserSettingsView(const QString &userId, const Settings &settings);

private:
    void send(const UserBroadcastingSettings &settings) override;

    const QString m_userId;
};

} // namespace palvant::desktop
