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

// The modules of a room, in the order in which they are made. The control panel comes early, because its
// model holds the discussion, and the discussion holds the models of the modules below it.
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

    // In the order in which the modules load their first data.
    ModulesConfig config{{&authorization, &personalData, &controlPanel, &usersList, &permissions, &chat,
                          &conference, &record, &share, &resources, &polls, &recordPlayback}};
};

} // namespace palvant
