#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/controlpanel/model/LayoutVO.h"

class QListView;

namespace palvant::desktop {

// The list of the layouts that the participant has saved. Each has a menu.
class LayoutControlView final : public PopupGroupExtended {
    Q_OBJECT

public:
    LayoutControlView();

    static void openLayouts();

private:
    std::shared_ptr<controlpanel::LayoutVO> layoutAt(const QModelIndex &row) const;

    QListView *const layouts;
};

} // namespace palvant::desktop
