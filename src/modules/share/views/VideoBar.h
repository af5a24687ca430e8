#pragma once

#include "platform/widgets/Panel.h"

namespace palvant {
class Button;
class Label;
class ScrubBar;
class VolumeBar;
} // namespace palvant

namespace palvant::share {

// What stands beneath a video: play or pause, its time, its volume. It plays nothing itself. While another
// tab is shown, the volume is 0.
class VideoBar : public Panel {
    Q_OBJECT

public:
    explicit VideoBar(double mostVolume, QWidget *parent = nullptr);

    void setAllowed(bool allowed); // whether the participant may play, pause and seek
    void setPlaying(bool playing); // offers to pause
    void showTime(const QString &now, const QString &total);

    Button *const play;
    Button *const pause;
    ScrubBar *const scrubBar;
    Label *const time; // "1:08 / 10:00"
    VolumeBar *const volumeBar;

protected:
    void showEvent(QShowEvent *event) override;
    void hideEvent(QHideEvent *event) override;

private:
    void followVisibility();

    bool m_isSilent = false;
};

} // namespace palvant::share
