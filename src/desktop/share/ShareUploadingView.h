#pragma once

#include "modules/share/model/UploadShareArea.h"

#include <QWidget>

namespace palvant::desktop {

// Shows how much of a file has been uploaded. Only the computer that uploads it knows this.
class ShareUploadingView final : public QWidget {
    Q_OBJECT

public:
    explicit ShareUploadingView(const std::shared_ptr<share::UploadShareArea> &area);
};

} // namespace palvant::desktop
