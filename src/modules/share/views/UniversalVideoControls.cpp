#include "modules/share/views/UniversalVideoControls.h"

#include "platform/widgets/Button.h"
#include "platform/widgets/ScrubBar.h"

#include <cmath>

namespace palvant::share {

// The time with at least five characters, such as "00:00".
static QString paddedTime(double seconds) {
    return clockTime(seconds).rightJustified(5, '0');
}

UniversalVideoControls::UniversalVideoControls(QWidget *parent) : VideoBar(1, parent) {
    connect(play, &QAbstractButton::clicked, this, [this] {
        if (m_totalTime > 0 && m_currentTime == m_totalTime)
            return; // at its end
        setControlButtonVisible(true);
        emit playVideo();
    });
    connect(pause, &QAbstractButton::clicked, this, [this] {
        setControlButtonVisible(false);
        emit pauseVideo(playheadRatio());
    });
    connect(scrubBar, &ScrubBar::sought, this,
            [this](double seconds) { emit seekToVideo(seconds / scrubBar->length()); });
    setTimes(0, 0);
}

double UniversalVideoControls::playheadRatio() const {
    return m_totalTime > 0 ? m_currentTime / m_totalTime : 0;
}

void UniversalVideoControls::setControlButtonVisible(bool visible) {
    m_controlButtonVisible = visible;
    setPlaying(visible);
}

void UniversalVideoControls::setTimes(double currentTime, double totalTime, double loadedRatio) {
    m_totalTime = std::isfinite(totalTime) ? std::max(totalTime, 0.) : 0;
    m_currentTime = std::isfinite(currentTime) ? std::max(currentTime, 0.) : 0;
    if (m_totalTime > 0)
        m_currentTime = std::min(m_currentTime, m_totalTime);
    scrubBar->setLength(m_totalTime);
    scrubBar->setTime(m_currentTime);
    scrubBar->setLoaded(loadedRatio);
    showTime(paddedTime(m_currentTime), m_totalTime > 0 ? paddedTime(m_totalTime) : "--:--");
    if (m_totalTime > 0 && m_currentTime == m_totalTime && m_controlButtonVisible) {
        setControlButtonVisible(false);
        emit endVideo();
    }
}

} // namespace palvant::share
