#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant {
class Label;
}

namespace palvant::userslist {
class UsersListModel;
}

namespace palvant::desktop {

// Who is at their device, and who has said so themselves. The check lasts as
// long as this is open.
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
    bool m_isClosed = false;
};

} // namespace palvant::desktop
