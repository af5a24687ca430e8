#pragma once

#include "core/modules/BasicModule.h"
#include "modules/chat/ChatController.h"

namespace palvant::chat {

class ChatModule final : public Module<ChatController> {
public:
    // The model is the one of the current discussion.
    explicit ChatModule(std::shared_ptr<ChatModel> model)
        : Module(std::make_unique<ChatController>(std::move(model))) {}
};

} // namespace palvant::chat
