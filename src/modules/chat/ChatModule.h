#pragma once

#include "core/modules/BasicModule.h"
#include "modules/chat/ChatController.h"

namespace palvant::chat {

class ChatModule final : public Module<ChatController> {
public:
    // With the current discussion's model.
    explicit ChatModule(std::shared_ptr<ChatModel> model)
        : Module(std::make_unique<ChatController>(std::move(model))) {}
};

} // namespace palvant::chat
