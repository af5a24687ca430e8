#pragma once

#include "platform/widgets/PopUp.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant {
struct PingUtilEvent;
}

namespace palvant::desktop {

// Opens a panel that shows how good the connection is. This is measured only while the panel is open.
class ConnetionUtilsComponent final : public ToggleButtonWithIcon {
    Q_OBJECT

public:
    ConnetionUtilsComponent();

    QString level() const { return m_level; } // "good", "normal" or "bad"; empty before the first answer

signals:
    void levelChanged();

private:
    void open();
    void measured(const PingUtilEvent &event);

    QString m_level;
    QPointer<PopUp> m_panel;
};

} // namespace palvant::desktop
