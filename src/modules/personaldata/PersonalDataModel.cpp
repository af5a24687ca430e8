#include "modules/personaldata/PersonalDataModel.h"

namespace palvant::personaldata {

PersonalDataModel::PersonalDataModel() {
    ParamsReader::registerAbstractClass<ProfileField>();
    ParamsReader::registerAbstractClass<ProfileFieldValue>();
}

void PersonalDataModel::setParams(const QVariantMap &params) {
    BasicModel::setParams(params);
    simpleAuth = param("simpleAuth") == "true";
    anonymousSimpleAuth = param("anonymousSimpleAuth") == "true";
    portalAddress = param("portalAddress");
}

void PersonalDataModel::clearModel() {
    BasicModel::clearModel();
    userId = QString();
    myProfile = nullptr;
    dataLoaded = false;
}

void PersonalDataModel::setUserId(const QString &id) {
    userId = id;
    completeIfReady();
}

void PersonalDataModel::dataLoadingComplete() {
    dataLoaded = true;
    completeIfReady();
}

void PersonalDataModel::completeIfReady() {
    if (dataLoaded && !userId->isEmpty())
        initializeComplete();
}

} // namespace palvant::personaldata
