#include "desktop/conference/UserSettingsView.h"

#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/userslist/UsersListFacade.h"

namespace palvant::desktop {

UserSettingsView::UserSettingsView(const QString &userId, const Settings &settings)
    : SettingsView(text("conference", "titleUserSettings", {ModelsFacade::getUserName(userId)}), settings,
                   false, Camera),
      m_userId(userId) {}

void UserSettingsView::send(const UserBroadcastingSettings &settings) {
    PVAPI::conferenceSetUserSettings(m_userId, settings);
}

} // namespace palvant::desktop
