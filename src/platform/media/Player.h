#pragma once

#include "platform/media/Frame.h"

#include <QObject>

namespace palvant::rtmp {
class Stream;
struct Message;
} // namespace palvant::rtmp

namespace palvant::media {

// Sound and pictures of a stream that is played. The sound is heard by itself; each picture is handed over
// when it is due. Volume and mute last from one play to the next.
class Player final : public QObject {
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
        double delay = 0; // seconds from the arrival of sound to its being heard
        int droppedFrames = 0;
    };

    explicit Player(rtmp::Stream *stream, QObject *parent = nullptr); // which outlives it
    ~Player() override;

    double volume() const { return m_volume; }
    void setVolume(double volume); // 1 leaves the sound as it is, 2 doubles it
    bool isMuted() const { return m_isMuted; }
    void setMuted(bool muted);

    double time() const; // of what is heard and seen now, in seconds of the stream
    Statistics statistics() const;
    int videoCodec() const; // its number in the stream; 0 before the first picture

    const Frame &frame() const { return m_frame; } // the latest; null before the first one
    void setImageSize(QSize size);                 // in which the pictures are going to be painted

signals:
    void frameDue(const palvant::media::Frame &frame); // a null one: the picture has gone

private:
    class Playback;

    void take(const rtmp::Message &message);
    void showLatest();
    void clear();
    void applyVolume();

    rtmp::Stream *const m_stream;
    const std::unique_ptr<Playback> m_playback;
    Frame m_frame;
    double m_volume = 1;
    bool m_isMuted = false;
};

} // namespace palvant::media
