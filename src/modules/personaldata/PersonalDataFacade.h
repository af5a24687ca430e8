#pragma once

#include "core/connection/ExtendedResponder.h"
#include "lib/texts/LocaleEX.h"

namespace palvant {

namespace personaldata {
class Profile;
}

namespace PVAPI {

// Opens the profile of a participant. tabType is the page to show; so far there is only "info".
void showUserInfo(const QString &userId, const QString &tabType = {});
void showMyProfile();
// Sends the values that have changed.
void savePersonalData(const std::shared_ptr<personaldata::Profile> &profile);
// Asks for what the tip about a participant shows. The answer is a counted list of NamedValue.
void getHintPersonalData(const QString &userId, const ExtendedResponder &responder);
// Switches the program's language. With updateOnServer, the server is asked first, if there is a connection.
void personalDataSetLocale(const LocalePointer &locale, bool updateOnServer = false);

} // namespace PVAPI

namespace ModelsFacade {

// Empty until the server has told the id.
QString getOwnUserId();

} // namespace ModelsFacade

} // namespace palvant
