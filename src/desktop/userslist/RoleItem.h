#pragma once

#include <QMenu>

namespace palvant::desktop {

// A submenu with the room's roles. Choosing one asks the server to give it to the participant.
class RoleItem final : public QMenu {
    Q_OBJECT

public:
    RoleItem(const QString &userId, QWidget *parent);

private:
    void fill();

    const QString m_userId;
};

} // namespace palvant::desktop
