#pragma once

#include "platform/media/Av.h"
#include "platform/media/Speaker.h"

#include <numbers>

namespace palvant::test {

// How loud the tone of this frequency is in the samples, which go from -1 to 1. A full tone has 1.
template<class Samples>
double tone(const Samples &samples, double rate, double frequency) {
    double real = 0, imaginary = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const double angle = i * frequency * 2 * std::numbers::pi / rate;
        real += samples[i] * std::cos(angle);
        imaginary += samples[i] * std::sin(angle);
    }
    return samples.empty() ? 0 : 2 * std::hypot(real, imaginary) / samples.size();
}

// How loud all tones together are. A full tone of any frequency has 1.
template<class Samples>
double loudness(const Samples &samples) {
    double sum = 0;
    for (const auto sample : samples)
        sum += double(sample) * sample;
    return samples.empty() ? 0 : std::sqrt(2 * sum / samples.size());
}

// The last sound that the program has played.
inline std::vector<float> heard(double seconds = 0.2) {
    const media::Speaker &speaker = media::Speaker::instance();
    qint64 sample = speaker.mixed() - qint64(seconds * media::Speaker::kMixedRate);
    return speaker.mixedSince(sample);
}

inline double heardTone(double frequency) {
    return tone(heard(), media::Speaker::kMixedRate, frequency);
}

inline double heardLoudness() {
    return loudness(heard());
}

} // namespace palvant::test
