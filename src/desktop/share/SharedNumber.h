#pragma once

#include <QSpinBox>
#include <QWheelEvent>

namespace palvant::desktop {

// A number that the room shares. Keys and clicks change it, but not a wheel that turns over it.
class SharedNumber final : public QSpinBox {
public:
    SharedNumber() { setFocusPolicy(Qt::StrongFocus); }

protected:
    void wheelEvent(QWheelEvent *event) override { event->ignore(); }
};

} // namespace palvant::desktop
