#pragma once

#include "core/streams/NetStreamData.h"
#include "lib/clock/Clock.h"
#include "platform/media/FilmPlayer.h"
#include "platform/media/Player.h"
#include "platform/media/Publisher.h"
#include "platform/rtmp/Stream.h"

namespace palvant {

// A stream of the room: plays or publishes, and watches itself ten times a second for as long as it lives.
// It ends by itself when the connection does. In the replay of a file, a film is what it plays.
class NetStreamExtended final : public Record {
    Q_OBJECT

public:
    // Set by the owner. Without a name it says nothing on the bus.
    Field<QString> name{this, "name"};
    Field<bool> invisible{this, "invisible"}; // it never counts as playing
    Field<bool> hasVideo{this, "hasVideo"};   // from the first picture on
    Field<bool> playing{this, "playing"};     // its time goes on
    Field<std::shared_ptr<NetStreamData>> data{this, "data", std::make_shared<NetStreamData>()};

    explicit NetStreamExtended(rtmp::Connection *connection);
    ~NetStreamExtended() override;

    // As rtmp::Stream has them. In the replay of a file it is the replay that steers the film, and hears of
    // the wish to play.
    void play(const QString &name, double start = -2);
    void publish(const QString &name) { m_stream.publish(name); }
    void pause();
    void resume();
    void seek(double seconds);
    void setBufferTime(double seconds) { m_stream.setBufferTime(seconds); }
    double bufferTime() const { return m_stream.bufferTime(); }
    void receiveAudio(bool receive);
    void receiveVideo(bool receive) { m_stream.receiveVideo(receive); }

    // What it publishes; nullptr takes it off.
    void attachCamera(media::Camera *camera) { m_publisher.setCamera(camera); }
    void attachAudio(media::Microphone *microphone) { m_publisher.setMicrophone(microphone); }

    // For a VideoDisplay and the volume.
    media::Playback &playback();
    // In seconds: of what is heard and seen now, and since it began.
    double time() const { return m_film ? m_film->time() : m_player.time(); }
    double played() const { return m_film ? m_film->time() : m_player.played(); }
    media::Player::Statistics statistics() const { return m_player.statistics(); }
    int videoCodec() const { return m_player.videoCodec(); }

    // Where a replay has given it one.
    media::FilmPlayer *film() const { return m_film.get(); }
    bool isWanted() const { return m_isWanted; } // since it was asked to play

    void close();
    void clear(); // for good

    // Waits for video, five seconds at most, then says that the stream is prepared and clears it.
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
    std::optional<double> m_pastTime; // of the stream at the tick before, in seconds
    double m_playingSince = 0;        // on the clock, in milliseconds
    double m_playedFrom = 0;          // of the stream, in seconds
    std::optional<int> m_testTicks;   // while it waits for video

    // The recording client holds a stream back that runs ahead.
    bool m_isHeld = false;
    int m_count = 0; // how often it was ahead; while it is held, how often it was asked whether it goes on
    Timer m_readyCheck{100};
    std::unique_ptr<Timer> m_resume;
};

} // namespace palvant
