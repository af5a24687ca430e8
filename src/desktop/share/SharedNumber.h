#pragma once

#include <QSpinBox>
#include <QWheelEvent>

namespace palvant::desktop {

// A number that is the same for all participants. So keys and clicks change it, but not the mouse wheel,
// which may turn over it by accident.
class SharedNumber final : public QSpinBox {
public:
    SharedNumber() { setFocusPolicy(Qt::StrongFocus); }

protected:
    void wheelEvent(QWheelEvent *event) override { event->ignore(); }
};

} // namespace palvant::desktop
