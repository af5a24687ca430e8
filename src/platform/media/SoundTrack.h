#pragma once

#include "platform/media/AudioDecoder.h"
#include "platform/media/Timeline.h"

#include <deque>

namespace palvant::media {

// Turns the messages of a live stream into sound. Messages come unevenly, so the sound waits a little before
// it is played. A message that comes too late makes this wait longer. If no more messages are late, the sound
// is played a little faster until the wait is short again.
//
// Any thread may use it. All times are in milliseconds; a moment is a time in the stream.
class SoundTrack {
public:
    explicit SoundTrack(Timeline &timeline) : m_timeline(timeline) {}

    void setBufferTime(double time);
    void add(const QByteArray &message, double moment);
    void clear();

    // Adds the next pairs of samples to the given ones, which are heard from that time on.
    void mix(float *samples, int pairs, double time, float volume);

    struct State {
        double moment = 0; // the moment that is heard next
        double end = 0;    // the moment of the latest message
        std::size_t bytes = 0;
    };
    State state() const;

private:
    struct Message {
        QByteArray body;
        double moment;
    };

    void begin(double moment);
    Message take();
    void move(double by);
    void leaveOut(double length);
    bool decodeNext();
    double spare() const;
    void shorten();
    void play(float *samples, int pairs, float volume);

    Timeline &m_timeline;
    mutable std::mutex m_mutex;
    AudioDecoder m_decoder;
    std::deque<Message> m_messages;
    std::size_t m_bytes = 0;      // of all these messages
    std::vector<float> m_samples; // decoded, and not played yet

    bool m_hasBegun = false;
    double m_moment = 0; // of the first sample, or of the silence while there are no samples
    double m_end = 0;
    bool m_isDry = true; // silence was played, because nothing was sent or the message has not come yet
    double m_next = 0;   // when the next sample is heard, if the speaker goes on
    std::array<float, kChannels> m_last{};
    float m_volume = 0;

    // For each of the latest seconds, beginning with the present one: how long before it was needed a message
    // came. The worst message of each second counts.
    std::array<double, 20> m_margins{};
    double m_second = 0;    // when the present second began
    double m_shortened = 0; // when the wait was last shortened

    double m_bufferTime = 100;
};

} // namespace palvant::media
