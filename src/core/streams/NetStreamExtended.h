#pragma once

#include "core/streams/NetStreamData.h"
#include "lib/clock/Clock.h"
#include "platform/media/FilmPlayer.h"
#include "platform/media/Player.h"
#include "platform/media/Publisher.h"
#include "platform/rtmp/Stream.h"

namespace palvant {

// A stream of the room, which plays or publishes. Ten times in a second it checks whether its time moves on.
// It ends together with the connection. In the replay of a file it plays a film instead.
class NetStreamExtended final : public Record {
    Q_OBJECT

public:
    // The owner sets the name. A stream without a name sends no events on the bus.
    Field<QString> name{this, "name"};
    Field<bool> invisible{this, "invisible"}; // an invisible stream never counts as playing
    Field<bool> hasVideo{this, "hasVideo"};   // true from the first picture on
    Field<bool> playing{this, "playing"};     // whether its time moves on
    Field<std::shared_ptr<NetStreamData>> data{this, "data", std::make_shared<NetStreamData>()};

    explicit NetStreamExtended(rtmp::Connection *connection);
    ~NetStreamExtended() override;

    // These do the same as in rtmp::Stream. In the replay of a file, the replay controls the film; play()
    // only tells it that somebody wants to see the stream.
    void play(const QString &name, double start = -2);
    void publish(const QString &name) { m_stream.publish(name); }
    void pause();
    void resume();
    void seek(double seconds);
    void setBufferTime(double seconds) { m_stream.setBufferTime(seconds); }
    double bufferTime() const { return m_stream.bufferTime(); }
    void receiveAudio(bool receive);
    void receiveVideo(bool receive) { m_stream.receiveVideo(receive); }

    // The devices that the stream publishes. nullptr removes the device.
    void attachCamera(media::Camera *camera) { m_publisher.setCamera(camera); }
    void attachAudio(media::Microphone *microphone) { m_publisher.setMicrophone(microphone); }

    // Give this to a VideoDisplay, or use it to set the volume.
    media::Playback &playback();
    // In seconds. time() belongs to what is heard and seen now; played() counts from the beginning.
    double time() const { return m_film ? m_film->time() : m_player.time(); }
    double played() const { return m_film ? m_film->time() : m_player.played(); }
    media::Player::Statistics statistics() const { return m_player.statistics(); }
    int videoCodec() const { return m_player.videoCodec(); }

    // The film in the replay of a file, otherwise a null pointer.
    media::FilmPlayer *film() const { return m_film.get(); }
    bool isWanted() const { return m_isWanted; } // whether play() was called

    void close();
    void clear(); // the stream can't be used after this

    // Waits up to five seconds for video, then emits prepared() and clears the stream.
    void testVideoBytes() { m_testTicks = 0; }

signals:
    void reported(const palvant::rtmp::Status &status);
    void prepared(const QString &name);

private:
    void handle(const rtmp::Status &status);
    void playingChanged();
    void tick();
    void watch();
    bool showsVideo() const;
    void keepPace();
    void checkReady();

    const QPointer<rtmp::Connection> m_connection;
    rtmp::Stream m_stream;
    media::Player m_player;
    const std::unique_ptr<media::FilmPlayer> m_film;
    bool m_isWanted = false;
    media::Publisher m_publisher;

    Timer m_watch{100};
    std::optional<double> m_pastTime; // the stream's time at the tick before, in seconds
    double m_playingSince = 0;        // when it began to play, by the program's clock, in milliseconds
    double m_playedFrom = 0;          // the stream's time at that moment, in seconds
    std::optional<int> m_testTicks;   // set while testVideoBytes() waits for video

    // The recording client pauses a stream that is ahead of the others.
    bool m_isHeld = false;
    int m_count = 0; // how often it was ahead; while it is paused, how often it was checked
    Timer m_readyCheck{100};
    std::unique_ptr<Timer> m_resume;
};

} // namespace palvant
