#pragma once

#include "modules/share/views/VideoBar.h"

namespace palvant::desktop {

// Steers a replay, the server's or that of a file: it plays or stands, goes to another time, and tells which
// recording it is.
class PlaybackControl final : public share::VideoBar {
    Q_OBJECT

public:
    explicit PlaybackControl(QWidget *parent = nullptr);

protected:
    void showEvent(QShowEvent *event) override;

private:
    // Milliseconds.
    struct State {
        double time;
        double duration;
        bool isPlaying;
        bool isEnabled;
    };
    static State state();

    void setTexts();
    void show();
    void setPlaying(bool plays);
    void seek(double seconds);

    Button *const aboutButton;
    QPointer<QWidget> m_focused; // before it was disabled
};

} // namespace palvant::desktop
