#pragma once

#include "desktop/share/FullScreen.h"
#include "modules/share/model/DesktopShareArea.h"

namespace palvant {
class Button;
class ToggleButtonWithIcon;
} // namespace palvant

namespace palvant::share {
class DesktopView;
class StreamDesktopShareArea;
} // namespace palvant::share

namespace palvant::desktop {

class ControlStrip;

// The desktop of a participant, and their name. Participants who may share content can press the name to
// choose another desktop.
class DesktopAreaView final : public QWidget {
    Q_OBJECT

public:
    explicit DesktopAreaView(std::shared_ptr<share::DesktopShareArea> area);

private:
    // Shows details of the stream, for people who look for a fault.
    static QWidget *createStreamInfo(const std::shared_ptr<share::StreamDesktopShareArea> &stream);
    void addFullScreen(const share::DesktopView *view);
    void refresh();

    const std::shared_ptr<share::DesktopShareArea> m_area;
    QWidget *const group; // the picture and the strip
    ControlStrip *const control;
    Button *const userName;
    ToggleButtonWithIcon *const fitDesktopButton;
    ToggleButtonWithIcon *const watchOwnDesktopButton;
    FullScreen m_fullScreen{group};
};

} // namespace palvant::desktop
