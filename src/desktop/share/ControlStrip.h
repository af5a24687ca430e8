#pragma once

#include "platform/widgets/Panel.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant::desktop {

// The controls below shared content. If there isn't room for all of them, they scroll.
class ControlStrip final : public Panel {
    Q_OBJECT

public:
    ControlStrip();

    // `tip` is the key of the button's name in the bundle "share".
    ButtonWithIcon *addButton(const QString &picture, const char *tip);
    ToggleButtonWithIcon *addToggle(const QString &picture, const char *tip);
    void add(QWidget *control);
    // Controls that are added after this stand at the other end.
    void addStretch();

private:
    QWidget *const m_row;
};

} // namespace palvant::desktop
