#pragma once

#include "modules/share/model/BannerShareArea.h"

#include <QWidget>

namespace palvant::share {

// Shows the picture and the text of a banner. A click opens its page on the web.
class BannerPage final : public QWidget {
    Q_OBJECT

public:
    explicit BannerPage(std::shared_ptr<BannerShareArea> area, QWidget *parent = nullptr);

    static constexpr int LEAST_FONT = 8, GREATEST_FONT = 72;
    static QFont fontOf(const BannerShareArea &area);

private:
    class Banner;

    void follow();
    void setImage();

    const std::shared_ptr<BannerShareArea> shareArea;
    Banner *const m_banner;
    resources::ResourceWatch m_resource;
    QString m_resourceId;
};

} // namespace palvant::share
