#include "modules/userslist/UsersListController.h"

#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"

namespace palvant::userslist {

UsersListController::UsersListController(std::shared_ptr<UsersListModel> model)
    : Controller(ModulesNames::USERSLIST, "org.zelvora.palvant.modules.userslist.UsersListController",
                 std::move(model)) {
    callback("addUsers", &UsersListController::updateUsers);
    callback("updateUsers", &UsersListController::updateUsers);
    callback("removeUsers", &UsersListController::removeUsers);
    callback("dropHand", &UsersListController::dropHand);
    callback("removeEmotions", &UsersListController::removeEmotions);
    liveCallback("getActiveStatus", &UsersListController::getActiveStatus);
    callback("updatePresenceCheckUsers", &UsersListController::updatePresenceCheckUsers);
    callback("clearPresenceCheck", &UsersListController::clearPresenceCheck);
    liveCallback("confirmReadyStatus", &UsersListController::confirmReadyStatus);
    callback("clearPresenceReadyStatus", &UsersListController::clearPresenceReadyStatus);
}

void UsersListController::getData() {
    getUsersList();
    if (PlayerType::isOnline())
        isOpenPresenceCheckWindow();
}

void UsersListController::getUsersList() {
    requestRecords("getUsersList", {}, [this](ParamsReader &in) {
        const auto users = in.readIdentified(&UserVO::id);
        model()->removeExcessUsers(users);
        model()->updateUsers(users);
        model()->initializeComplete();
    });
}

void UsersListController::isOpenPresenceCheckWindow() {
    remoteCall("isOpenPresenceCheckWindow", {}, [this](const QVariant &isOpen) {
        log.info("isOpenPresenceCheckWindow returned {0}", isOpen);
        model()->chekingActivity = isOpen.toBool();
        setOwnActivity(model()->ownActivity);
    });
}

void UsersListController::inviteUsers(const QString &type, const QString &emails) {
    remoteCall("inviteUsers", {QVariant(QVariantList{type, secret(emails)})});
}

void UsersListController::setUserParameter(const QString &name, const QString &value) {
    remoteCall("setUserParameter", {name, value});
}

void UsersListController::showCheckPresenceView() {
    requestRecords("openPresenceCheckWindow", {}, [this](ParamsReader &in) {
        model()->updatePresence(in.readArray<ClientPresenceStatus>());
    });
    emit checkPresenceOpened();
}

void UsersListController::setOwnActivity(bool active) {
    model()->ownActivity = active;
    if (model()->chekingActivity)
        setUserActiveStatus();
}

void UsersListController::setUserActiveStatus() {
    remoteCall("setUserActiveStatus", {model()->ownActivity()});
}

void UsersListController::updateUsers(const QVariantList &users) {
    model()->updateUsers(ParamsReader(users).readIdentified(&UserVO::id));
}

void UsersListController::removeUsers(const QVariantList &ids) {
    model()->deleteUsers(toTexts(ids));
}

void UsersListController::getActiveStatus() {
    model()->chekingActivity = true;
    setUserActiveStatus();
}

void UsersListController::updatePresenceCheckUsers(const QVariantList &answer) {
    model()->updatePresence({ParamsReader(answer).readObject<ClientPresenceStatus>()});
}

void UsersListController::clearPresenceCheck() {
    model()->chekingActivity = false;
    if (m_readyAlert)
        m_readyAlert->close();
    model()->clearPresence();
}

void UsersListController::confirmReadyStatus() {
    if (m_readyAlert && m_readyAlert->isOpen())
        return;
    m_readyAlert = AlertEX::show({.message = text("usersList", "presenceCheckText"),
                                  .title = text("usersList", "presenceCheck"),
                                  .comesByItself = true,
                                  .okLabel = text("usersList", "readyBtn"),
                                  .okHandler = [this] { remoteCall("confirmReadyStatus"); }});
}

} // namespace palvant::userslist
