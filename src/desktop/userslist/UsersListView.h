#pragma once

#include "desktop/ResizableWindowExtended.h"

namespace palvant {
class Label;
}

namespace palvant::userslist {
class UsersListModel;
}

namespace palvant::desktop {

class UsersGrid;

// The window with the list of participants. Its title shows how many have raised their hands.
class UsersListView final : public ResizableWindowExtended {
    Q_OBJECT

public:
    explicit UsersListView(const controlpanel::ViewSettingsPointer &settings);

private:
    void setTexts();
    void showHands();
    QMenu *createHeaderMenu();

    userslist::UsersListModel &m_model;
    UsersGrid *usersListGrid = nullptr;
    QWidget *const handGroup;
    Label *const m_hands;
    ButtonWithIcon *const usersListSettingsButton;
};

} // namespace palvant::desktop
