#include "desktop/share/VideoView.h"

#include "core/PlayerType.h"
#include "desktop/share/ControlStrip.h"
#include "lib/texts/Resource.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/views/StreamVideoPlayer.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::desktop {

using share::StreamVideoPlayer;

VideoView::VideoView(const std::shared_ptr<share::VideoShareArea> &area) {
    auto *player = new StreamVideoPlayer(area);
    auto *strip = new ControlStrip;
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(player, 1);
    column->addWidget(strip);

    connect(strip->addButton("minus", "tipZoomOut"), &QAbstractButton::clicked, player,
            &StreamVideoPlayer::decreaseScale);
    connect(strip->addButton("plus", "tipZoomIn"), &QAbstractButton::clicked, player,
            &StreamVideoPlayer::increaseScale);
    auto *fit = strip->addToggle("fit_page", "tipFitPage");
    auto *original = strip->addToggle("fit_original", "tipOriginalSize");
    strip->addStretch();
    const auto show = [=] {
        fit->setSelected(player->isFitted());
        original->setSelected(!player->isFitted() && player->scale() == 1);
    };
    connect(fit, &QAbstractButton::clicked, player, [=] {
        player->fitVideo();
        show();
    });
    connect(original, &QAbstractButton::clicked, player, [=] {
        player->setScale(1);
        show();
    });
    connect(player, &StreamVideoPlayer::scaleChanged, strip, show);
    show();
    if (PlayerType::isWeb())
        PVAPI::shareGetVideoOffset(area->id); // the participant may have joined in the middle of it
}

} // namespace palvant::desktop
