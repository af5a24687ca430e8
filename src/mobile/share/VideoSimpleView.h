#pragma once

#include "modules/share/views/StreamVideoPlayer.h"

namespace palvant::mobile {

// An uploaded video on the phone.
class VideoSimpleView final : public QWidget {
    Q_OBJECT

public:
    explicit VideoSimpleView(const std::shared_ptr<share::VideoShareArea> &area, QWidget *parent = nullptr);

    share::StreamVideoPlayer *const player;
};

} // namespace palvant::mobile
