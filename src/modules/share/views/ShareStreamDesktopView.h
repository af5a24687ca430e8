#pragma once

#include "modules/share/model/StreamDesktopShareArea.h"
#include "modules/share/views/DesktopView.h"
#include "platform/widgets/Visibility.h"

namespace palvant::media {
class VideoDisplay;
}

namespace palvant::share {

// A desktop that comes as a stream. The stream plays only while this view can be seen.
class ShareStreamDesktopView final : public DesktopView {
    Q_OBJECT

public:
    explicit ShareStreamDesktopView(const std::shared_ptr<StreamDesktopShareArea> &area,
                                    QWidget *parent = nullptr);
    ~ShareStreamDesktopView() override;

private:
    ShareStreamDesktopView(const std::shared_ptr<StreamDesktopShareArea> &area, media::VideoDisplay *video,
                           QWidget *parent);

    void showDesktop(bool shown) override;
    void start();
    void stop();

    const std::shared_ptr<StreamDesktopShareArea> m_area;
    const Visibility m_visibility{this};
    media::VideoDisplay *const m_video;
};

} // namespace palvant::share
