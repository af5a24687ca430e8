#pragma once

#include "platform/media/Av.h"
#include "platform/media/Speaker.h"

#include <numbers>

namespace palvant::test {

// How strong a tone of that frequency is among samples from -1 to 1: 1 for a full one.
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

// Of all that sounds: 1 for a full tone, whatever its frequency.
template<class Samples>
double loudness(const Samples &samples) {
    double sum = 0;
    for (const auto sample : samples)
        sum += double(sample) * sample;
    return samples.empty() ? 0 : std::sqrt(2 * sum / samples.size());
}

// What the program has played lately.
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
