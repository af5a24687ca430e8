#pragma once

#include "platform/media/AudioDecoder.h"
#include "platform/media/Timeline.h"

#include <deque>

namespace palvant::media {

// The sound of a live stream, from its messages to its samples. It waits just long enough for messages that
// come unevenly: sound that comes too late makes the wait longer. Where it isn't late again soon, what waits
// is played a little faster until the wait is as short as before. Any thread may use it. All times are in
// milliseconds; a moment is a time in the stream.
class SoundTrack {
public:
    explicit SoundTrack(Timeline &timeline) : m_timeline(timeline) {}

    void setBufferTime(double time);
    void add(const QByteArray &message, double moment);
    void clear();

    // Adds the next pairs of samples, which are heard from that time on, to those that are there.
    void mix(float *samples, int pairs, double time, float volume);

    struct State {
        double moment = 0; // that is heard next
        double end = 0;    // of what has come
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
    std::size_t m_bytes = 0;      // of these
    std::vector<float> m_samples; // decoded, and not played yet

    bool m_hasBegun = false;
    double m_moment = 0; // of the first of the samples, or of the silence while there are none
    double m_end = 0;
    bool m_isDry = true; // silence was played: nothing was sent, or it has not come yet
    double m_next = 0;   // when the next sample is heard, if the speaker goes on
    std::array<float, kChannels> m_last{};
    float m_volume = 0;

    // How long before they were needed messages came, at worst, in each of the latest seconds. The present
    // second is the first.
    std::array<double, 20> m_margins{};
    double m_second = 0;    // when the present one began
    double m_shortened = 0; // when it was last

    double m_bufferTime = 100;
};

} // namespace palvant::media
