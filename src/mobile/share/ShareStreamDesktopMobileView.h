#pragma once

#include "mobile/share/DesktopMobileView.h"
#include "modules/share/model/StreamDesktopShareArea.h"

namespace palvant::media {
class VideoDisplay;
}

namespace palvant::mobile {

// A desktop that comes as a stream.
class ShareStreamDesktopMobileView final : public DesktopMobileView {
    Q_OBJECT

public:
    explicit ShareStreamDesktopMobileView(const std::shared_ptr<share::StreamDesktopShareArea> &area,
                                          QWidget *parent = nullptr);
    ~ShareStreamDesktopMobileView() override;

private:
    ShareStreamDesktopMobileView(const std::shared_ptr<share::StreamDesktopShareArea> &area,
                                 media::VideoDisplay *video, QWidget *parent);

    void showDesktop(bool shown) override;
    void start();
    void stop();

    const std::shared_ptr<share::StreamDesktopShareArea> m_area;
    media::VideoDisplay *const m_video;
};

} // namespace palvant::mobile
