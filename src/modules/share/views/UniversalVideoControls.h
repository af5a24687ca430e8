#pragma once

#include "modules/share/views/VideoBar.h"

namespace palvant::share {

// The bar beneath a linked video. It only tells what the participant wants: whoever holds it asks the room.
class UniversalVideoControls final : public VideoBar {
    Q_OBJECT

public:
    explicit UniversalVideoControls(QWidget *parent = nullptr);

    // Where the player is, in seconds; a total time of 0 is not known yet. Ratios go from 0 to 1.
    void setTimes(double currentTime, double totalTime, double loadedRatio = 0);
    double playheadRatio() const;

    // Which button is offered: to pause, or else to play.
    bool controlButtonVisible() const { return m_controlButtonVisible; }
    void setControlButtonVisible(bool visible);

signals:
    void playVideo();
    void pauseVideo(double ratio);
    void seekToVideo(double ratio);
    void endVideo(); // it has played to its end

private:
    bool m_controlButtonVisible = false;
    double m_currentTime = 0;
    double m_totalTime = 0;
};

} // namespace palvant::share
