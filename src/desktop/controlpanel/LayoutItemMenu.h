#pragma once

#include <QMenu>

namespace palvant::controlpanel {
class LayoutVO;
}

namespace palvant::desktop {

// What can be done with a saved layout. It changes once the server has agreed.
class LayoutItemMenu final : public QMenu {
    Q_OBJECT

public:
    LayoutItemMenu(const controlpanel::LayoutVO &layout, QWidget *parent);
};

} // namespace palvant::desktop
