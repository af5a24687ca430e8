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

// The bar below a video, with a button to play or to pause, the time and the volume. It plays nothing itself.
class VideoBar : public Panel {
    Q_OBJECT

public:
    explicit VideoBar(double mostVolume, QWidget *parent = nullptr);

    void setAllowed(bool allowed); // whether the participant may play, pause and seek
    void setPlaying(bool playing); // shows the button to pause, or else the one to play
    void showTime(const QString &now, const QString &total);
    // How loud the video has to play. At a computer, it is 0 while the video can't be seen.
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
