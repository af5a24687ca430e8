#pragma once

#include "core/modules/BasicModule.h"
#include "modules/userslist/UsersListController.h"

namespace palvant::userslist {

class UsersListModule final : public Module<UsersListController> {
public:
    // Takes the model of the current discussion.
    explicit UsersListModule(std::shared_ptr<UsersListModel> model)
        : Module(std::make_unique<UsersListController>(std::move(model))) {}
};

} // namespace palvant::userslist
