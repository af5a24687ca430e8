#pragma once

#include "platform/media/Frame.h"

#include <QObject>

namespace palvant::rtmp {
class Stream;
}

namespace palvant::media {

// Sound and pictures of a stream that is played. The sound is heard by itself; each picture is handed over
// when it is due. Volume and mute last from one play to the next.
class Player final : public QObject {
    Q_OBJECT

public:
    struct Flow {
        double bufferBytes = 0;
        double bufferSeconds = 0;
        double bytes = 0;
        double bytesPerSecond = 0;
    };
    struct Statistics {
        Flow audio;
        Flow video;
        Flow data;
        double framesPerSecond = 0;
        double delay = 0; // seconds that a live stream waits here
        int droppedFrames = 0;
        double mostBytesPerSecond = 0;
    };

    explicit Player(rtmp::Stream *stream, QObject *parent = nullptr);
    ~Player() override;

    double volume() const { return m_volume; }
    void setVolume(double volume); // 1 leaves the sound as it is, 2 doubles it
    bool isMuted() const { return m_muted; }
    void setMuted(bool muted);

    double time() const;                           // of what is heard and seen now, in seconds since play()
    const Frame &frame() const { return m_frame; } // the latest; null before the first one
    int videoCodec() const;                        // its number in the stream; 0 before the first picture
    Statistics statistics() const;

signals:
    void frameDue(const palvant::media::Frame &frame);

private:
    rtmp::Stream *const m_stream;
    Frame m_frame;
    double m_volume = 1;
    bool m_muted = false;
};

} // namespace palvant::media
