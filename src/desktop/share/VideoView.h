#pragma once

#include "modules/share/model/VideoShareArea.h"

#include <QWidget>

namespace palvant::desktop {

// An uploaded video, whose picture the participant sees as large as they like.
class VideoView final : public QWidget {
    Q_OBJECT

public:
    explicit VideoView(const std::shared_ptr<share::VideoShareArea> &area);
};

} // namespace palvant::desktop
