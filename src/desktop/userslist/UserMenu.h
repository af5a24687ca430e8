#pragma once

#include <QMenu>

namespace palvant::userslist {
class UserVO;
}

namespace palvant::desktop {

// The menu for a participant in the list. It opens once, and is deleted when it closes.
class UserMenu final : public QMenu {
    Q_OBJECT

public:
    UserMenu(const userslist::UserVO &user, QWidget *parent);

private:
    void askToRemove();

    const QString m_userId;
};

} // namespace palvant::desktop
