#pragma once

#include "platform/media/Playback.h"

namespace palvant::rtmp {
class Stream;
struct Message;
} // namespace palvant::rtmp

namespace palvant::media {

// Plays the sound and the pictures of a stream from the server.
class Player final : public Playback {
    Q_OBJECT

public:
    struct Flow {
        double bufferBytes = 0;
        double bufferSeconds = 0;
        double bytes = 0; // since play()
        double bytesPerSecond = 0;
    };
    struct Statistics {
        Flow audio;
        Flow video;
        Flow data;
        double framesPerSecond = 0;
        double delay = 0; // seconds from the arrival of a sound until it is heard
        int droppedFrames = 0;
    };

    explicit Player(rtmp::Stream *stream, QObject *parent = nullptr); // the stream outlives it
    ~Player() override;

    double time() const;   // of what is heard and seen now, in seconds of the stream
    double played() const; // the same, counted from the first message of the stream
    Statistics statistics() const;
    int videoCodec() const; // its number in the stream; 0 before the first picture

private:
    class Meters;

    void handle(const rtmp::Message &message);
    void begin();

    rtmp::Stream *const m_stream;
    const std::unique_ptr<Meters> m_meters;
    std::optional<quint32> m_first; // the time of the first message
};

} // namespace palvant::media
