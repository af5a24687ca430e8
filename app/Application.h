#pragma once

#include "ConnectionWindow.h"
#include "core/RuntimeInfo.h"
#include "core/modules/ModulesConfig.h"
#include "lib/log/GlobalExceptionHandler.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/chat/ChatModule.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/device/DesktopDevice.h"
#include "platform/media/Devices.h"

namespace palvant {

// The program put together, once, in the order in which it stands here. All of it lives as long as the
// program.
class Application {
public:
    struct Options {
        QString storage{}; // the user's data folder when empty
        QString system = RuntimeInfo::QNX;
        media::Devices::Kind devices = media::Devices::Kind::Real;
        QString link{};
    };

    explicit Application(const Options &options);

    QWidget &window() { return m_window; }

private:
    // What all else finds in place.
    struct Ground {
        explicit Ground(const Options &options);
        DesktopDevice device;
        GlobalExceptionHandler failures;
    };

    Ground m_ground;
    authorization::AuthorizationModule m_authorization;
    personaldata::PersonalDataModule m_personalData;
    controlpanel::ControlPanelModule m_controlPanel;
    const controlpanel::DiscussionVO &m_discussion = *m_controlPanel.model()->currentDiscussion;
    userslist::UsersListModule m_usersList{m_discussion.usersListModel};
    permissions::PermissionsModule m_permissions{m_discussion.permissionsModel};
    chat::ChatModule m_chat{m_discussion.chatModel};
    ModulesConfig m_modules{
        {&m_authorization, &m_personalData, &m_controlPanel, &m_usersList, &m_permissions, &m_chat}};
    ConnectionWindow m_window;
};

} // namespace palvant
