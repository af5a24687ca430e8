#pragma once

#include "platform/widgets/Label.h"

namespace palvant::desktop {

// A text that explains a part of a dialog. Participants can hide all these texts.
class HelpPanel final : public Label {
    Q_OBJECT

public:
    explicit HelpPanel(const QString &text);

    static bool isHelpHidden();
    static void setHelpHidden(bool hidden); // kept for the next start
};

} // namespace palvant::desktop
