#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// The dialog that helps with the first steps. The participant opens the wizards from here, and each wizard
// appears on top of this dialog.
class WizardsView final : public PopupGroupExtended {
    Q_OBJECT

public:
    WizardsView();

    static void showWizards();
    // Opens the dialog for the host of a room, but only once on each computer.
    static void showToNewcomer();

    void close(bool commit = false, const QVariant &data = {}) override;

private:
    static void setOpened(bool isOpened);
    QWidget *makeHints();
};

} // namespace palvant::desktop
