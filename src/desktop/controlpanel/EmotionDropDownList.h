#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

class QMenu;

namespace palvant::desktop {

// Shows the participant's emotion as the others see it, and lets the participant choose another one.
class EmotionDropDownList final : public ToggleButtonWithIcon {
    Q_OBJECT

public:
    EmotionDropDownList();

    // One of UserVO's emotions. Any other text shows the neutral picture.
    void setEmotion(const QString &code);

private:
    void build();

    QMenu *const m_menu;
};

} // namespace palvant::desktop
