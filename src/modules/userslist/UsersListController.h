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

    // The host asks who is there, then who is ready.
    void showCheckPresenceView();
    void checkReadyStatuses() { remoteCall("checkReadyStatuses"); }
    void closePresenceCheckWindow() { remoteCall("closePresenceCheckWindow"); }

    // Is reported while a presence check runs.
    void setOwnActivity(bool active);

signals:
    // The host's view of the check.
    void checkPresenceOpened();

private:
    void getUsersList();
    void isOpenPresenceCheckWindow();
    void setUserActiveStatus();

    // What the server calls.
    void updateUsers(const QVariantList &users);
    void removeUsers(const QVariantList &ids);
    void dropHand() { model()->dropHands(); }
    void removeEmotions() { model()->removeEmotions(); }
    void getActiveStatus();
    void updatePresenceCheckUsers(const QVariantList &answer);
    void clearPresenceCheck();
    void confirmReadyStatus();
    void clearPresenceReadyStatus() { model()->clearPresence(false); }

    QPointer<AlertEX> m_readyAlert; // asks whether the participant is ready
};

} // namespace palvant::userslist
