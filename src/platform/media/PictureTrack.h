#pragma once

#include "platform/media/Timeline.h"
#include "platform/media/VideoDecoder.h"

#include <deque>

namespace palvant::media {

// The pictures of a live stream. Each picture is due when the sound of the same moment is heard, or at once
// if there is no sound. One thread adds messages, another one takes the pictures. Times are in milliseconds.
class PictureTrack {
public:
    explicit PictureTrack(const Timeline &timeline) : m_timeline(timeline) {}

    void add(const QByteArray &message, double moment);
    void clear(); // another stream follows
    // Whether the picture that was taken last belongs to the stream before.
    bool isCleared() const;

    // The picture to show now, if there is a new one. Pictures that are too late are dropped.
    std::optional<Frame> take(double now);
    std::optional<double> next(double now) const; // when to call take() again

    struct State {
        double end = 0; // the moment of the latest message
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
    bool decodeNext(double now);

    const Timeline &m_timeline;

    mutable std::mutex m_mutex; // for the messages and the state
    std::deque<Message> m_messages;
    State m_state;
    bool m_isCleared = false;

    // Only for the thread that takes the pictures.
    VideoDecoder m_decoder;
    std::deque<VideoDecoder::Picture> m_pictures;
};

} // namespace palvant::media
