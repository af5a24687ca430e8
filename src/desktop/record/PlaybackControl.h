#pragma once

#include "modules/share/views/VideoBar.h"

namespace palvant::desktop {

// The bar that controls a replay, by the server or from a file: play, pause, the time, the volume, and what
// recording it is.
class PlaybackControl final : public share::VideoBar {
    Q_OBJECT

public:
    explicit PlaybackControl(QWidget *parent = nullptr);

protected:
    void showEvent(QShowEvent *event) override;

private:
    // Times are in milliseconds.
    struct State {
        double time;
        double duration;
        bool isPlaying;
        bool isEnabled;
    };
    static State state();

    void setTexts();
    void showState();
    void playOrPause(bool plays);
    void seek(double seconds);

    Button *const aboutButton;
    QPointer<QWidget> m_focused; // the control that had the keyboard before the bar was disabled
};

} // namespace palvant::desktop
