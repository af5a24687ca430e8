#pragma once

#include "platform/media/Playback.h"

namespace palvant::media {

class Microphone;

// Lets participants hear their own microphone as others would hear it. The device is open as long as this
// object exists.
class LoopBack final : public Playback {
    Q_OBJECT

public:
    explicit LoopBack(Microphone *microphone);

private:
    const std::shared_ptr<void> m_use;
};

} // namespace palvant::media
