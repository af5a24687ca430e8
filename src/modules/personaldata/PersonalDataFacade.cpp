#include "modules/personaldata/PersonalDataFacade.h"

#include "modules/personaldata/PersonalDataModule.h"

namespace palvant {

using personaldata::PersonalDataModule;

void PVAPI::showUserInfo(const QString &userId, const QString &tabType) {
    PersonalDataModule::getInstance().controller()->showUserInfo(userId, tabType);
}

void PVAPI::showMyProfile() {
    PersonalDataModule::getInstance().controller()->getPersonalDataPopup();
}

void PVAPI::savePersonalData(const std::shared_ptr<personaldata::Profile> &profile) {
    PersonalDataModule::getInstance().controller()->savePersonalData(profile);
}

void PVAPI::getHintPersonalData(const QString &userId, const ExtendedResponder &responder) {
    PersonalDataModule::getInstance().controller()->getHintPersonalData(userId, responder);
}

void PVAPI::personalDataSetLocale(const LocalePointer &locale, bool updateOnServer) {
    PersonalDataModule::getInstance().controller()->setLocale(locale, updateOnServer);
}

QString ModelsFacade::getOwnUserId() {
    return PersonalDataModule::getInstance().model()->userId;
}

} // namespace palvant
