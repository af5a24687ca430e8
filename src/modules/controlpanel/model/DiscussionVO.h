#pragma once

#include "modules/chat/ChatModel.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/PermissionsModel.h"
#include "modules/share/ShareModel.h"
#include "modules/userslist/UsersListModel.h"

namespace palvant::controlpanel {

// Owns the models of several modules. Each of these modules gets its model when it is made.
struct DiscussionVO {
    int id = 0;
    std::shared_ptr<chat::ChatModel> chatModel = std::make_shared<chat::ChatModel>();
    std::shared_ptr<conference::ConferenceModel> conferenceModel =
        std::make_shared<conference::ConferenceModel>();
    std::shared_ptr<userslist::UsersListModel> usersListModel = std::make_shared<userslist::UsersListModel>();
    std::shared_ptr<permissions::PermissionsModel> permissionsModel =
        std::make_shared<permissions::PermissionsModel>();
    std::shared_ptr<share::ShareModel> shareModel = std::make_shared<share::ShareModel>();
};

} // namespace palvant::controlpanel
