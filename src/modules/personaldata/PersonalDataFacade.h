#pragma once

#include "core/connection/ExtendedResponder.h"
#include "lib/texts/LocaleEX.h"

namespace palvant {

namespace personaldata {
class Profile;
}

namespace PVAPI {

// Opens what a participant tells of themselves, on the page "info" or "note".
void showUserInfo(const QString &userId, const QString &tabType = {});
void showMyProfile();
// Sends what has changed in it.
void savePersonalData(const std::shared_ptr<personaldata::Profile> &profile);
// The answer is a counted list of NamedValue.
void getHintPersonalData(const QString &userId, const ExtendedResponder &responder);
// Switches the program's language. With an update, the server is told first, if there is a connection.
void personalDataSetLocale(const LocalePointer &locale, bool updateOnServer = false);

} // namespace PVAPI

namespace ModelsFacade {

// Empty until the server has told it.
QString getOwnUserId();

} // namespace ModelsFacade

} // namespace palvant
