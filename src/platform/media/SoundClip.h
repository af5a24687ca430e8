#pragma once

#include "platform/media/Speaker.h"

#include <atomic>

namespace palvant::media {

// Plays a short sound of the program once. The sound ends when this object is deleted. It comes from a WAV
// file with one channel of 16-bit samples.
class SoundClip final : public Speaker::Source {
public:
    explicit SoundClip(const QString &path);
    ~SoundClip();

    double progress() const; // from 0 to 1; 1 if there is nothing to play

private:
    void mix(float *samples, int pairs, double time) override;

    std::vector<float> m_samples;
    double m_step = 0; // how many of m_samples go by for each pair that is heard
    std::atomic<double> m_place = 0;
};

} // namespace palvant::media
