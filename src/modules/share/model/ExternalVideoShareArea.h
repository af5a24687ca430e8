#pragma once

#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// What shows a linked video.
class IVideoPlayer {
public:
    virtual ~IVideoPlayer() = default;

    virtual void play() = 0;
    virtual void pause() = 0;
    virtual void seek(double seconds) = 0;
};

// A linked video. Everybody's own client plays it, in step with the room. Times are in milliseconds.
class ExternalVideoShareArea final : public AbstractShareArea {
public:
    ExternalVideoShareArea() : AbstractShareArea(ShareAreaTypes::EXTERNAL_VIDEO) {}

    Field<QString> resourceId{this, "resourceId"}; // of the link
    Field<bool> playing{this, "playing"};
    Field<int> seekPosition{this, "seekPosition"}; // where the room has last put it

    // Where it is at this moment. It doesn't know the video's end.
    double place() const;

    // The server starts, stops or moves the video for everybody; in a replay, at that time of the recording.
    // start() and moveTo() are announced also when they change nothing.
    void start(double time);
    void stop(double time);
    void moveTo(int position, double time);

    // In a replay the recording's time leads, and not the clock.
    double placeInReplay(double now) const { return now - m_recordTime + seekPosition; }
    void setRecordTime(double time) { m_recordTime = time; } // when it was at its place
    // Steers the player. Where there is none yet, it gets to know when it comes.
    void play();
    void pause();
    void seek(double seconds);
    void setPlayer(IVideoPlayer *player); // nullptr when it ends

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    void setPlace(double place);

    double m_place = 0; // at that moment on the clock
    double m_since = 0;
    double m_recordTime = 0;

    IVideoPlayer *m_player = nullptr;
    bool m_toPlay = false;
    std::optional<double> m_toSeek;
    bool m_toPause = false;
};

} // namespace palvant::share
