#pragma once

#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// A player for a linked video.
class IVideoPlayer {
public:
    virtual ~IVideoPlayer() = default;

    virtual void play() = 0;
    virtual void pause() = 0;
    virtual void seek(double seconds) = 0;
};

// A linked video. Each client plays it by itself, in step with the room. Times are in milliseconds.
class ExternalVideoShareArea final : public AbstractShareArea {
public:
    ExternalVideoShareArea() : AbstractShareArea(ShareAreaTypes::EXTERNAL_VIDEO) {}

    Field<QString> resourceId{this, "resourceId"}; // the id of the link
    Field<bool> playing{this, "playing"};
    Field<int> seekPosition{this, "seekPosition"}; // the position that the room has set last

    // The position at this moment. It also grows beyond the end of the video, which isn't known here.
    double place() const;

    // The server starts, stops or moves the video for everybody. In a replay, `time` is the time of the
    // recording. After start() and moveTo(), the fields announce a change even if their values are the same.
    void start(double time);
    void stop(double time);
    void moveTo(int position, double time);

    // In a replay, the position follows the time of the recording, and not the clock.
    double placeInReplay(double now) const { return now - m_recordTime + seekPosition; }
    void setRecordTime(double time) { m_recordTime = time; } // when the video was at seekPosition
    // Commands for the player. If there is no player yet, it gets them when it comes.
    void play();
    void pause();
    void seek(double seconds);
    void setPlayer(IVideoPlayer *player); // nullptr when the player is deleted

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    void setPlace(double place);

    double m_place = 0; // the position at the moment m_since
    double m_since = 0;
    double m_recordTime = 0;

    IVideoPlayer *m_player = nullptr;
    bool m_toPlay = false;
    std::optional<double> m_toSeek;
    bool m_toPause = false;
};

} // namespace palvant::share
