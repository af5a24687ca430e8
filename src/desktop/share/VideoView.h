#pragma once

#include "modules/share/model/VideoShareArea.h"

#include <QWidget>

namespace palvant::desktop {

// An uploaded video, with controls for the size of its picture.
class VideoView final : public QWidget {
    Q_OBJECT

public:
    explicit VideoView(const std::shared_ptr<share::VideoShareArea> &area);
};

} // namespace palvant::desktop
