#pragma once

#include "modules/share/model/BannerShareArea.h"

#include <QWidget>

namespace palvant::mobile {

// A picture, a text, and a page on the web behind them.
class ShareBannerMobileView final : public QWidget {
    Q_OBJECT

public:
    explicit ShareBannerMobileView(std::shared_ptr<share::BannerShareArea> area, QWidget *parent = nullptr);

private:
    class Banner;

    void follow();
    void setImage();

    const std::shared_ptr<share::BannerShareArea> shareArea;
    Banner *const m_banner;
    resources::ResourceWatch m_resource;
    QString m_resourceId;
};

} // namespace palvant::mobile
