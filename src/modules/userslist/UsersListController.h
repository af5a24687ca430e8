#pragma once

#include "core/modules/BasicController.h"
#include "modules/userslist/UsersListModel.h"

#include <QPointer>

namespace palvant {
class AlertEX;
}

namespace palvant::userslist {

class UsersListController final : public Controller<UsersListModel> {
    Q_OBJECT

public:
    explicit UsersListController(std::shared_ptr<UsersListModel> model);

    void getData() override;

    void inviteUsers(const QString &type, const QString &emails);
    void setUserParameter(const QString &name, const QString &value);
    void dropHandsOnServer() { remoteCall("dropHands"); }
    void removeEmotionsOnServer() { remoteCall("removeEmotions"); }
    void blockUser(const QString &userId) { remoteCall("lockUser", {userId}); }

    // The presence check: the host first sees who is there, then asks who is ready.
    void showCheckPresenceView();
    void checkReadyStatuses() { remoteCall("checkReadyStatuses"); }
    void closePresenceCheckWindow() { remoteCall("closePresenceCheckWindow"); }

    // Whether this program is in the foreground. The server is told while a presence check runs.
    void setOwnActivity(bool active);

signals:
    // The host's window for the presence check is to open.
    void checkPresenceOpened();

private:
    void getUsersList();
    void isOpenPresenceCheckWindow();
    void setUserActiveStatus();

    // The server calls these.
    void updateUsers(const QVariantList &users);
    void removeUsers(const QVariantList &ids);
    void dropHand() { model()->dropHands(); }
    void removeEmotions() { model()->removeEmotions(); }
    void getActiveStatus();
    void updatePresenceCheckUsers(const QVariantList &answer);
    void clearPresenceCheck();
    void confirmReadyStatus();
    void clearPresenceReadyStatus() { model()->clearPresence(false); }

    QPointer<AlertEX> m_readyAlert; // the message box that asks whether the participant is ready
};

} // namespace palvant::userslist
