#pragma once

#include "platform/media/Playback.h"

namespace palvant::media {

class Microphone;

// Plays a microphone back to its speaker as others would hear it. The device is open for as long as this
// exists.
class LoopBack final : public Playback {
    Q_OBJECT

public:
    explicit LoopBack(Microphone *microphone);

private:
    const std::shared_ptr<void> m_use;
};

} // namespace palvant::media
