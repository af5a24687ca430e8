#pragma once

#include "platform/media/Microphone.h"
#include "platform/media/MicrophoneSource.h"

namespace webrtc {
class AudioProcessing;
}

namespace palvant::media {

// Removes noise from speech, and the echo of the sound that the program plays.
class VoiceCleaner {
public:
    explicit VoiceCleaner(const Microphone::Echo &echo);
    ~VoiceCleaner();

    // Call this before clean(), with all sound that was mixed for the speaker since the last piece: one
    // channel, at the rate of speech.
    void hear(const std::vector<float> &samples);
    void clean(qint16 *piece);

private:
    const std::unique_ptr<webrtc::AudioProcessing> m_processing;
    std::vector<float> m_heard; // less than a block: waits for more samples
};

} // namespace palvant::media
