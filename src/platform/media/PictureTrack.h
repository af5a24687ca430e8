#pragma once

#include "platform/media/Timeline.h"
#include "platform/media/VideoDecoder.h"

#include <deque>

namespace palvant::media {

// The pictures of a live stream, each when the sound of its moment is heard; at once where there is no sound.
// One thread adds messages, another one takes the pictures. Times are in milliseconds.
class PictureTrack {
public:
    explicit PictureTrack(const Timeline &timeline) : m_timeline(timeline) {}

    void add(const QByteArray &message, double moment);
    void clear(); // another stream follows
    // What was taken last is of the stream before.
    bool isCleared() const;

    // The picture to show now, if there is a new one. Those that it comes too late for are dropped.
    std::optional<Frame> take(double now);
    std::optional<double> next(double now) const; // when there is something to do again

    struct State {
        double end = 0; // of what has come
        std::size_t bytes = 0;
        double length = 0;
        int dropped = 0;
        VideoCodec codec = VideoCodec::None;
    };
    State state() const;

private:
    struct Message {
        QByteArray body;
        double moment;
    };

    double due(double moment, double now) const;
    std::optional<Message> nextMessage(double now);
    void removeFirst();

    const Timeline &m_timeline;

    mutable std::mutex m_mutex; // of the messages and the state
    std::deque<Message> m_messages;
    State m_state;
    bool m_isCleared = false;

    // Of the thread that takes the pictures.
    VideoDecoder m_decoder;
    std::deque<VideoDecoder::Picture> m_pictures;
};

} // namespace palvant::media
