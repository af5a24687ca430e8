#include "mobile/share/VideoSimpleView.h"

#include "modules/share/ShareFacade.h"

namespace palvant::mobile {

VideoSimpleView::VideoSimpleView(const std::shared_ptr<share::VideoShareArea> &area, QWidget *parent)
    : QWidget(parent), player(new share::StreamVideoPlayer(area)) {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(player);
    PVAPI::shareGetVideoOffset(area->id); // the participant may have joined in the middle of it
}

} // namespace palvant::mobile
