#pragma once

#include "platform/widgets/Panel.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::desktop {

// The controls beneath shared content. Where there is no room for all of them, they scroll.
class ControlStrip final : public Panel {
    Q_OBJECT

public:
    ControlStrip();

    // Named by a text of the bundle "share".
    ButtonWithIcon *addButton(const QString &picture, const char *tip);
    ToggleButtonWithIcon *addToggle(const QString &picture, const char *tip);
    void add(QWidget *control);
    // What follows stands at the other end.
    void addStretch();

private:
    QWidget *const m_row;
};

} // namespace palvant::desktop
