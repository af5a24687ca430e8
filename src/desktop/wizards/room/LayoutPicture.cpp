#include "desktop/wizards/room/LayoutPicture.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

#include <QPainter>

namespace palvant::desktop {

static constexpr QSize usualSize{224, 140};

LayoutPicture::LayoutPicture(std::shared_ptr<controlpanel::LayoutVO> layout) : m_layout(std::move(layout)) {
    setFixedSize(dp(usualSize.width()), dp(usualSize.height()));
}

void LayoutPicture::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    paintPanel(painter, rect(), theme::background, theme::radiusSmall, theme::divider);
    const double gap = dp(theme::line), x = width() / 100., y = height() / 100.;
    for (const auto &window : *m_layout->viewSettings()) {
        if (window->hidden)
            continue;
        const QRectF place(window->xPercent * x, window->yPercent * y, window->widthPercent * x,
                           window->heightPercent * y);
        paintPanel(painter, place.adjusted(gap, gap, -gap, -gap), theme::pressed, theme::radiusSmall / 2);
    }
}

} // namespace palvant::desktop
