#include "modules/userslist/UsersListFacade.h"

#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListModule.h"

namespace palvant {

using userslist::UsersListController;
using userslist::UsersListModel;
using userslist::UsersListModule;
using userslist::UserVO;

static UsersListController &controller() {
    return *UsersListModule::getInstance().controller();
}

static UsersListModel &model() {
    return *UsersListModule::getInstance().model();
}

void PVAPI::showCheckPresenceView() {
    controller().showCheckPresenceView();
}

void PVAPI::usersListCheckReadyStatuses() {
    controller().checkReadyStatuses();
}

void PVAPI::usersListClosePresenceCheckWindow() {
    controller().closePresenceCheckWindow();
}

void PVAPI::userslistSetOwnActivityStatus(bool active) {
    controller().setOwnActivity(active);
}

void PVAPI::inviteUsers(const QString &type, const QString &emails) {
    controller().inviteUsers(type, emails);
}

void PVAPI::usersListSetUserParameter(const QString &name, const QString &value) {
    controller().setUserParameter(name, value);
}

void PVAPI::dropHandsOnServer() {
    controller().dropHandsOnServer();
}

void PVAPI::removeEmotionsOnServer() {
    controller().removeEmotionsOnServer();
}

void PVAPI::usersListBlockUser(const QString &userId) {
    controller().blockUser(userId);
}

QString PVAPI::getUserNameById(const QString &userId) {
    return model().getUserName(userId);
}

std::shared_ptr<UserVO> PVAPI::getUserById(const QString &userId) {
    return model().getUserById(userId);
}

std::shared_ptr<UserVO> ModelsFacade::getOwnUserModel() {
    return model().getUserById(getOwnUserId());
}

std::shared_ptr<UserVO> ModelsFacade::getUserById(const QString &userId) {
    return model().getUserById(userId);
}

QString ModelsFacade::getUserName(const QString &userId) {
    return model().getUserName(userId);
}

ObservableList<UserVO> &ModelsFacade::getUsersList() {
    return model().users;
}

} // namespace palvant
