#pragma once

#include "platform/media/Microphone.h"
#include "platform/media/MicrophoneSource.h"

#include <speex/speex_echo.h>
#include <speex/speex_preprocess.h>

namespace palvant::media {

// Takes noise out of speech, and what comes back of the program's own sound.
class VoiceCleaner {
public:
    explicit VoiceCleaner(const Microphone::Echo &echo);

    void clean(qint16 *piece, double time); // when its first sample was recorded

private:
    struct End {
        void operator()(SpeexEchoState *state) const { speex_echo_state_destroy(state); }
        void operator()(SpeexPreprocessState *state) const { speex_preprocess_state_destroy(state); }
    };

    std::unique_ptr<SpeexEchoState, End> m_echo; // none: it is let through
    std::unique_ptr<SpeexPreprocessState, End> m_noise;
    qint64 m_heard = 0; // the sample that comes next of what the program plays
};

} // namespace palvant::media
