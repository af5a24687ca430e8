#pragma once

#include "modules/share/model/UploadShareArea.h"

#include <QWidget>

namespace palvant::desktop {

// How far the file has come that will be shown here. Only the computer that sends it knows.
class ShareUploadingView final : public QWidget {
    Q_OBJECT

public:
    explicit ShareUploadingView(const std::shared_ptr<share::UploadShareArea> &area);
};

} // namespace palvant::desktop
