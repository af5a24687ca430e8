#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// Everything that helps with the first steps, to choose from. What is chosen opens over it.
class WizardsView final : public PopupGroupExtended {
    Q_OBJECT

public:
    WizardsView();

    static void showWizards();
    // For the hosts of a room, once on each computer.
    static void showToNewcomer();

    void close(bool commit = false, const QVariant &data = {}) override;

private:
    static void setOpened(bool isOpened);
    QWidget *makeHints();
};

} // namespace palvant::desktop
