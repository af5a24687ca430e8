#pragma once

#include "lib/records/ObservableList.h"
#include "modules/userslist/model/UserVO.h"

namespace palvant {

namespace PVAPI {

// Starts a presence check. The answers appear in the participants' records.
void showCheckPresenceView();
void usersListCheckReadyStatuses();
void usersListClosePresenceCheckWindow();
// Tells whether the program is in the foreground.
void userslistSetOwnActivityStatus(bool active);

// The addresses are separated by ";".
void inviteUsers(const QString &type, const QString &emails);
// Sets "hand" to "true" or "false", or "emotions" to one of the values in UserVO.
void usersListSetUserParameter(const QString &name, const QString &value);
void dropHandsOnServer();
void removeEmotionsOnServer();
void usersListBlockUser(const QString &userId);

QString getUserNameById(const QString &userId);
std::shared_ptr<userslist::UserVO> getUserById(const QString &userId);

} // namespace PVAPI

namespace ModelsFacade {

// The record of this participant. A null pointer until the server has told the participant's id.
std::shared_ptr<userslist::UserVO> getOwnUserModel();
std::shared_ptr<userslist::UserVO> getUserById(const QString &userId);
QString getUserName(const QString &userId);
ObservableList<userslist::UserVO> &getUsersList();

} // namespace ModelsFacade

} // namespace palvant
