#pragma once

#include "platform/media/Playback.h"

namespace palvant::media {

class Microphone;

// Lets who speaks into a microphone hear what others would hear. It is open for as long as this exists.
class LoopBack final : public Playback {
    Q_OBJECT

public:
    explicit LoopBack(Microphone *microphone);

private:
    const std::shared_ptr<void> m_use;
};

} // namespace palvant::media
