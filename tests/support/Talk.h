#pragma once

#include "platform/media/AudioDecoder.h"
#include "platform/media/Speaker.h"
#include "support/PublicPrograms.h"

namespace palvant::test {

// The samples of a spoken text, 16,000 in a second.
inline std::vector<float> speech(const QString &voice, const QString &text) {
    const QTemporaryDir directory;
    const QString path = directory.filePath("speech");
    run("ffmpeg", "-v error -f lavfi -i flite=voice=" + voice + ":text=" + QString(text).replace(' ', '_') +
                      " -ar 16000 -f s16le " + path);
    const std::vector<float> samples = readSamples(path);
    if (samples.empty())
        qFatal("no speech");
    return samples;
}

inline std::vector<float> farSpeech() {
    return speech("kal", "Good morning everybody can you hear me well today we talk about the plans for the "
                         "next quarter and then about the budget");
}

// The voice of another participant, which the loudspeaker plays as long as this object exists.
class Talk final : public media::Speaker::Source {
public:
    Talk() { media::Speaker::instance().add(this); }
    ~Talk() { media::Speaker::instance().remove(this); }

private:
    void mix(float *samples, int pairs, double) override {
        constexpr int kStep = media::kRate / 16000 * media::kChannels;
        for (int i = 0; i < pairs * media::kChannels; ++i)
            samples[i] += m_speech[m_count++ / kStep % m_speech.size()];
    }

    const std::vector<float> m_speech = farSpeech();
    std::size_t m_count = 0;
};

} // namespace palvant::test
