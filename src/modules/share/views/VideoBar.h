#pragma once

#include "platform/widgets/Panel.h"
#include "platform/widgets/Visibility.h"

namespace palvant {
class Button;
class Label;
class ScrubBar;
class VolumeBar;
} // namespace palvant

namespace palvant::share {

// What stands beneath a video: play or pause, its time, its volume. It plays nothing itself.
class VideoBar : public Panel {
    Q_OBJECT

public:
    explicit VideoBar(double mostVolume, QWidget *parent = nullptr);

    void setAllowed(bool allowed); // whether the participant may play, pause and seek
    void setPlaying(bool playing); // offers to pause
    void showTime(const QString &now, const QString &total);
    // How loud the video is to play. What the room has left, or what is in a hidden window, is silent.
    double volume() const;

    Button *const play;
    Button *const pause;
    ScrubBar *const scrubBar;
    Label *const time; // "1:08 / 10:00"
    VolumeBar *const volumeBar;

signals:
    void volumeChange(double volume);

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    const Visibility m_visibility{this};
};

} // namespace palvant::share
