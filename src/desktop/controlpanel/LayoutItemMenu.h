#pragma once

#include <QMenu>

namespace palvant::controlpanel {
class LayoutVO;
}

namespace palvant::desktop {

// The menu for a saved layout. The layout changes only after the server has answered.
class LayoutItemMenu final : public QMenu {
    Q_OBJECT

public:
    LayoutItemMenu(const controlpanel::LayoutVO &layout, QWidget *parent);
};

} // namespace palvant::desktop
