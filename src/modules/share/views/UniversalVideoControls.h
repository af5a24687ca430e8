#pragma once

#include "modules/share/views/VideoBar.h"

namespace palvant::share {

// The bar below a linked video. It only emits what the participant wants; the view around it asks the server.
class UniversalVideoControls final : public VideoBar {
    Q_OBJECT

public:
    explicit UniversalVideoControls(QWidget *parent = nullptr);

    // Times are in seconds. The total time is 0 as long as it isn't known. Ratios go from 0 to 1.
    void setTimes(double currentTime, double totalTime, double loadedRatio = 0);
    double playheadRatio() const;

    // Whether the button to pause is shown, or else the one to play.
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
