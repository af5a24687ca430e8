#pragma once

#include <QKeyEvent>
#include <QSpinBox>
#include <QWheelEvent>

namespace palvant::desktop {

// A number that is the same for all participants. So keys and clicks change it, but not the mouse wheel,
// which may turn over it by accident.
class SharedNumber final : public QSpinBox {
public:
    SharedNumber() { setFocusPolicy(Qt::StrongFocus); }

protected:
    // These keys turn the pages of a document, also after a click on the buttons of the number.
    void keyPressEvent(QKeyEvent *event) override {
        if (QList<int>{Qt::Key_PageUp, Qt::Key_PageDown, Qt::Key_Space}.contains(event->key()))
            event->ignore();
        else
            QSpinBox::keyPressEvent(event);
    }
    void wheelEvent(QWheelEvent *event) override { event->ignore(); }
};

} // namespace palvant::desktop
