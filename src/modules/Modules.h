#pragma once

#include "core/modules/ModulesConfig.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/chat/ChatModule.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/polls/PollsModule.h"
#include "modules/record/RecordModule.h"
#include "modules/recordplayback/RecordPlaybackModule.h"
#include "modules/resources/ResourceModule.h"
#include "modules/share/ShareModule.h"
#include "modules/userslist/UsersListModule.h"

namespace palvant {

// The modules of a room, in the order in which they are made. The control panel brings the discussion, whose
// models the others work on.
struct Modules {
    authorization::AuthorizationModule authorization;
    personaldata::PersonalDataModule personalData;
    controlpanel::ControlPanelModule controlPanel;
    const controlpanel::DiscussionVO &discussion = *controlPanel.model()->currentDiscussion;
    userslist::UsersListModule usersList{discussion.usersListModel};
    permissions::PermissionsModule permissions{discussion.permissionsModel};
    chat::ChatModule chat{discussion.chatModel};
    conference::ConferenceModule conference{discussion.conferenceModel};
    record::RecordModule record;
    share::ShareModule share{discussion.shareModel};
    resources::ResourceModule resources;
    polls::PollsModule polls;
    recordplayback::RecordPlaybackModule recordPlayback;

    // In the order in which they load.
    ModulesConfig config{{&authorization, &personalData, &controlPanel, &usersList, &permissions, &chat,
                          &conference, &record, &share, &resources, &polls, &recordPlayback}};
};

} // namespace palvant
