#include "platform/media/SoundTrack.h"

#include <cmath>

namespace palvant::media {

namespace {

constexpr double kPairs = kRate / 1000.; // pairs of samples in a millisecond

constexpr double kWait = 60;         // the first sound waits so long
constexpr double kLearning = 2000;   // for so long, the wait is not shortened yet
constexpr double kLeastReserve = 10; // messages should come at least so long before they are needed
constexpr double kMostReserve = 400;
constexpr double kPause = 100;       // if the speaker pauses for longer, that sound is left out
constexpr double kMostBehind = 1000; // sound that is later than the buffer time and this is left out
constexpr double kNewStream = 5000;  // if the time of a message goes back by more, a new stream begins
constexpr double kTolerance = 50;    // between the times of the messages and the length of their sound
constexpr double kUnknown = 1e9;     // the margin of a second without messages
constexpr std::size_t kMostBytes = 1 << 20;

constexpr int kFade = kRate / 200;           // 5 ms
constexpr int kCrossing = kRate / 100;       // 10 ms
constexpr int kLeastPeriod = kRate / 400;    // 2.5 ms
constexpr int kMostPeriod = kRate * 3 / 200; // 15 ms

} // namespace

void SoundTrack::setBufferTime(double time) {
    const std::lock_guard lock(m_mutex);
    m_bufferTime = time;
}

void SoundTrack::clear() {
    const std::lock_guard lock(m_mutex);
    m_messages.clear();
    m_bytes = 0;
    m_samples.clear();
    m_hasBegun = false;
    m_timeline.clear();
}

void SoundTrack::begin(double moment) {
    m_messages.clear();
    m_bytes = 0;
    m_samples.clear();
    m_hasBegun = true;
    m_isDry = true;
    m_next = std::numeric_limits<double>::max();
    m_moment = moment - std::min(kWait, m_bufferTime);
    m_margins.fill(kUnknown);
    m_shortened = std::numeric_limits<double>::max();
}

void SoundTrack::add(const QByteArray &message, double moment) {
    const std::lock_guard lock(m_mutex);
    if (AudioDecoder::isSettings(message))
        return m_decoder.decode(message, m_samples);
    if (message.size() < 2)
        return;
    if (!m_hasBegun || moment < m_end - kNewStream)
        begin(moment);
    m_margins[0] = std::min(m_margins[0], moment - m_moment);
    m_messages.push_back({message, moment});
    m_bytes += message.size();
    m_end = moment;
    while (m_bytes > kMostBytes)
        take();
}

SoundTrack::Message SoundTrack::take() {
    Message message = std::move(m_messages.front());
    m_messages.pop_front();
    m_bytes -= message.body.size();
    return message;
}

// Jumps to another moment of the stream, forwards or (with a negative number) backwards.
void SoundTrack::move(double by) {
    m_moment += by;
    for (double &margin : m_margins)
        margin -= by;
}

void SoundTrack::leaveOut(double length) {
    move(length);
    while (!m_messages.empty() && m_messages.front().moment < m_moment)
        take();
    m_samples.clear();
    m_isDry = true;
}

bool SoundTrack::decodeNext() {
    if (m_messages.empty())
        return false;
    const double most = m_bufferTime + kMostBehind;
    if (m_messages.front().moment < m_end - most)
        leaveOut(m_end - most - m_moment);
    const Message message = take();
    const double early = message.moment - m_moment - m_samples.size() / kChannels / kPairs;
    if (!m_isDry && std::abs(early) < kTolerance)
        m_moment += early / 20; // the clocks of the sound and of the messages differ a little
    else if (early > 0 && early < most)
        m_samples.resize(m_samples.size() + std::size_t(early * kPairs) * kChannels); // silence
    else if (m_isDry)
        move(early);
    else
        return true; // this sound belongs to a moment that was played already
    const std::size_t start = m_samples.size();
    m_decoder.decode(message.body, m_samples);
    if (std::exchange(m_isDry, false)) {
        // The sound fades in, so that there is no click.
        const std::size_t fade = std::min<std::size_t>(m_samples.size() - start, kFade * kChannels);
        for (std::size_t i = 0; i < fade; ++i)
            m_samples[start + i] *= float(i) / fade;
    }
    return true;
}

// By how much the wait can be shorter.
double SoundTrack::spare() const {
    const double present = std::min(m_margins[0], m_margins[1]);
    // A long buffer was chosen on purpose, and stays.
    if (m_bufferTime >= 500)
        return present - m_bufferTime;
    // If messages were late only once, this may not happen again. If they were late twice, it is expected.
    const auto worst = std::ranges::min_element(m_margins);
    double expected = kUnknown;
    for (auto margin = m_margins.begin(); margin != m_margins.end(); ++margin) {
        if (std::abs(margin - worst) > 1)
            expected = std::min(expected, *margin);
    }
    return std::min(present - kLeastReserve, std::max(expected - kLeastReserve, present - kMostReserve));
}

// Leaves out one period of a voice. Of all possible lengths it takes the one at which the sound before the
// gap and the sound after it are most alike.
void SoundTrack::shorten() {
    const auto at = [this](int pair) {
        return m_samples[pair * kChannels] + m_samples[pair * kChannels + 1];
    };
    int best = kMostPeriod;
    float least = std::numeric_limits<float>::max();
    for (int period = kMostPeriod; period >= kLeastPeriod; period -= 2) {
        float difference = 0;
        for (int i = 0; i < kCrossing; i += 6)
            difference += std::abs(at(i) - at(i + period));
        if (difference < least) {
            least = difference;
            best = period;
        }
    }
    for (int i = 0; i < kCrossing * kChannels; ++i) {
        const float share = float(i / kChannels) / kCrossing;
        float &sample = m_samples[i];
        sample += (m_samples[i + best * kChannels] - sample) * share;
    }
    const auto end = m_samples.begin() + kCrossing * kChannels;
    m_samples.erase(end, end + best * kChannels);
    move(best / kPairs);
}

void SoundTrack::mix(float *samples, int pairs, double time, float volume) {
    const std::lock_guard lock(m_mutex);
    if (!m_hasBegun)
        return;
    if (time > m_second + 1000) {
        m_second = time;
        std::shift_right(m_margins.begin(), m_margins.end(), 1);
        m_margins[0] = kUnknown;
    }
    if (time > m_next + kPause)
        leaveOut(time - m_next);
    m_next = time + pairs / kPairs;
    m_shortened = std::min(m_shortened, time + kLearning);
    const double spare = this->spare();
    const bool isLong = spare > std::max(m_bufferTime, 100.);
    const bool shortens = spare > 5 && spare < kUnknown / 2 && time > m_shortened + (isLong ? 30 : 100);
    const std::size_t needed = shortens ? std::max(pairs, kCrossing) + kMostPeriod : pairs;
    while (m_samples.size() < needed * kChannels && decodeNext())
        ;
    if (shortens && m_samples.size() >= needed * kChannels) {
        shorten();
        m_shortened = time;
    }
    if (!m_samples.empty())
        m_timeline.set(m_moment, time);
    play(samples, pairs, volume);
    m_moment += pairs / kPairs;
}

void SoundTrack::play(float *samples, int pairs, float volume) {
    const int there = std::min(pairs, int(m_samples.size()) / kChannels);
    const float step = (volume - m_volume) / pairs;
    for (int i = 0; i < pairs; ++i) {
        m_volume += step;
        for (int channel = 0; channel < kChannels; ++channel) {
            float &last = m_last[channel];
            if (i < there)
                last = m_samples[i * kChannels + channel];
            else
                last -= last / (kFade / 4); // fades out, so that there is no click
            samples[i * kChannels + channel] += last * m_volume;
        }
    }
    m_volume = volume;
    m_samples.erase(m_samples.begin(), m_samples.begin() + there * kChannels);
    m_isDry |= there < pairs;
}

SoundTrack::State SoundTrack::state() const {
    const std::lock_guard lock(m_mutex);
    return {m_moment, m_end, m_bytes};
}

} // namespace palvant::media
