#pragma once

#include "platform/media/Speaker.h"

#include <atomic>

namespace palvant::media {

// A short sound of the program's own, heard once for as long as it exists. It comes from a WAV file with one
// channel of 16-bit samples.
class SoundClip final : public Speaker::Source {
public:
    explicit SoundClip(const QString &path);
    ~SoundClip();

    double progress() const; // from 0 to 1, also when there is nothing to play

private:
    void mix(float *samples, int pairs, double time) override;

    std::vector<float> m_samples;
    double m_step = 0; // of these, for each pair that is heard
    std::atomic<double> m_place = 0;
};

} // namespace palvant::media
