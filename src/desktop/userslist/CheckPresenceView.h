#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant {
class Label;
}

namespace palvant::userslist {
class UsersListModel;
}

namespace palvant::desktop {

// Shows which participants have the program in the foreground, and which have confirmed that they are ready.
// The presence check ends when this window closes.
class CheckPresenceView final : public PopupGroupExtended {
    Q_OBJECT

public:
    CheckPresenceView();

    void closeView() override;

private:
    QWidget *createGrid();
    void showTotals();

    userslist::UsersListModel &m_model;
    Label *const m_totals;
    bool m_hasBegun = false;
    bool m_isClosed = false;
};

} // namespace palvant::desktop
