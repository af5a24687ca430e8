#pragma once

#include "platform/media/AudioDecoder.h"
#include "platform/media/Speaker.h"
#include "support/PublicPrograms.h"

namespace palvant::test {

// Somebody far away talks out of the speaker for as long as it lives.
class Talk final : public media::Speaker::Source {
public:
    Talk() {
        const QTemporaryDir directory;
        const QString path = directory.filePath("speech");
        run("ffmpeg",
            "-v error -f lavfi -i flite=text=Good_morning_everybody_can_you_hear_me_well_today_we_talk_"
            "about_the_plans_for_the_next_quarter_and_then_about_the_budget -ar 16000 -f s16le " +
                path);
        m_speech = readSamples(path);
        if (m_speech.empty())
            qFatal("no speech");
        media::Speaker::instance().add(this);
    }
    ~Talk() { media::Speaker::instance().remove(this); }

private:
    void mix(float *samples, int pairs, double) override {
        constexpr int kStep = media::kRate / 16000 * media::kChannels;
        for (int i = 0; i < pairs * media::kChannels; ++i)
            samples[i] += m_speech[m_count++ / kStep % m_speech.size()];
    }

    std::vector<float> m_speech;
    std::size_t m_count = 0;
};

} // namespace palvant::test
