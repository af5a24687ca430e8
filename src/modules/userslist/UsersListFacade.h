#pragma once

#include "lib/records/ObservableList.h"
#include "modules/userslist/model/UserVO.h"

namespace palvant {

namespace PVAPI {

// Starts a presence check: the participants' answers arrive in their records.
void showCheckPresenceView();
void usersListCheckReadyStatuses();
void usersListClosePresenceCheckWindow();
// The program came to the foreground, or left it.
void userslistSetOwnActivityStatus(bool active);

// The addresses are separated by ";".
void inviteUsers(const QString &type, const QString &emails);
// "hand" with "true" or "false", "emotions" with one of UserVO's.
void usersListSetUserParameter(const QString &name, const QString &value);
void dropHandsOnServer();
void removeEmotionsOnServer();
void usersListBlockUser(const QString &userId);

QString getUserNameById(const QString &userId);
std::shared_ptr<userslist::UserVO> getUserById(const QString &userId);

} // namespace PVAPI

namespace ModelsFacade {

// The own record; none until the server has told who the participant is.
std::shared_ptr<userslist::UserVO> getOwnUserModel();
std::shared_ptr<userslist::UserVO> getUserById(const QString &userId);
QString getUserName(const QString &userId);
ObservableList<userslist::UserVO> &getUsersList();

} // namespace ModelsFacade

} // namespace palvant
