#pragma once

#include "platform/widgets/Label.h"

namespace palvant::desktop {

// Explains what stands beside it to those who want explanations.
class HelpPanel final : public Label {
    Q_OBJECT

public:
    explicit HelpPanel(const QString &text);

    static bool isHelpHidden();
    static void setHelpHidden(bool hidden); // kept for the next start
};

} // namespace palvant::desktop
