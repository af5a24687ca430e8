#pragma once

#include "modules/Participant.h"
#include "modules/chat/ChatModule.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/record/RecordModule.h"
#include "modules/resources/ResourceModule.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/userslist/UsersListModule.h"

namespace palvant::test {

// A participant who sees what the room shares, and may share.
struct ShareGuest {
    explicit ShareGuest(room::Room &room)
        : participant(room, {ModulesNames::CONTROL_PANEL, ModulesNames::USERSLIST, ModulesNames::PERMISSIONS,
                             ModulesNames::SHARE, ModulesNames::RESOURCES}) {
        using permissions::PermissionVO;
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        room.permissions.grant(ModelsFacade::getOwnUserId(), PermissionVO::SHARE_CONTENT_SHARING);
        QTRY_VERIFY(permissions::isAllowed({PermissionVO::SHARE_CONTENT_SHARING}));
        room.forget();
    }

    template<class Kind>
    std::shared_ptr<Kind> area(const QString &id) const {
        return std::dynamic_pointer_cast<Kind>(PVAPI::shareGetShareAreaById(id));
    }

    Participant participant;
};

} // namespace palvant::test
