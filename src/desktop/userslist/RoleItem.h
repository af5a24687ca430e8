#pragma once

#include <QMenu>

namespace palvant::desktop {

// A submenu with the room's roles, which gives one of them to a participant. Their own changes when the
// server says so.
class RoleItem final : public QMenu {
    Q_OBJECT

public:
    RoleItem(const QString &userId, QWidget *parent);

private:
    void fill();

    const QString m_userId;
};

} // namespace palvant::desktop
