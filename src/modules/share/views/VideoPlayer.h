#pragma once

#include "modules/share/model/ExternalVideoShareArea.h"

namespace palvant::share {

// What the bar below a linked video has to know of the player. Times are in seconds, and 0 if not known yet.
class VideoPlayer : public IVideoPlayer {
public:
    virtual double currentTime() const = 0;
    virtual double duration() const = 0;
    virtual double loadedRatio() const { return 0; }
    virtual void setVolume(double volume) = 0; // from 0 to 1
};

} // namespace palvant::share
