#pragma once

#include "lib/events/BasicEvent.h"
#include "modules/polls/model/PollVO.h"

namespace palvant::polls {

// The host has chosen a poll for the room.
class PollEvent final : public BasicEvent {
public:
    static inline const QString SELECT = "pollEventSelect";

    PollEvent(const QString &type, std::shared_ptr<PollVO> poll) : BasicEvent(type), poll(std::move(poll)) {}

    const std::shared_ptr<PollVO> poll;
};

} // namespace palvant::polls
