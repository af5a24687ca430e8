#pragma once

#include "platform/media/Microphone.h"
#include "platform/media/MicrophoneSource.h"

namespace webrtc {
class AudioProcessing;
}

namespace palvant::media {

// Takes noise out of speech, and what comes back of the program's own sound.
class VoiceCleaner {
public:
    explicit VoiceCleaner(const Microphone::Echo &echo);
    ~VoiceCleaner();

    // One channel of the speech's rate: all that has been mixed for the speaker since the piece before.
    void hear(const std::vector<float> &samples);
    void clean(qint16 *piece);

private:
    const std::unique_ptr<webrtc::AudioProcessing> m_processing;
    std::vector<float> m_heard; // less than a block, which waits for the next ones
};

} // namespace palvant::media
