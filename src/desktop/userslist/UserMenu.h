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
    struct Device {
        QAction *entry = nullptr;
        QString status{}; // empty until the server has told it
        const char *start, *stop, *question;
        void (*switchIt)(const QString &userId, bool on);
    };

    void addDevice(Device &device);
    void showStatus(Device &device, const QString &status);
    void switchDevice(const Device &device);
    void askToRemove();

    const QString m_userId;
    const bool m_isOwn;
    Device m_microphone;
    Device m_camera;
};

} // namespace palvant::desktop
